#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/Log.h"

// What the stand-in of one service has written to the log: the lines that begin with its mark, without that.
class Heard {
public:
    explicit Heard(std::string mark)
        : _listener(Log::Listen([this, mark](const Log::Line& line) {
              if (line.text.starts_with(mark)) _lines.push_back(line.text.substr(mark.size()));
          })) {}
    ~Heard() { Log::StopListening(_listener); }

    std::vector<std::string> Take() { return std::exchange(_lines, {}); }

private:
    std::vector<std::string> _lines;
    int _listener;
};
