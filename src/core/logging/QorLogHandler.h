#pragma once

#include <array>
#include <mutex>
#include <string>
#include <string_view>

#include "engine/Log.h"

namespace QorLog {

// A log file, begun anew, that any thread may write to. A line that can't be written is lost; the game goes on.
class QorLogHandler {
public:
    using Levels = std::array<bool, 5>;  // by ELog

    QorLogHandler(std::string filePath, Levels levels);  // throws std::runtime_error when the file can't be made

    void LogFormat(ELog level, std::string_view message);  // only the levels that are on
    void LogException(std::string_view message);           // always

private:
    void Append(ELog level, std::string_view message);

    const std::string _filePath;
    const Levels logEnable;
    std::mutex _fileSync;
};

}  // namespace QorLog
