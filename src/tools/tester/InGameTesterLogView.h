#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"

// Shows the last lines of the log in the label of its object, for as long as it is on.
class InGameTesterLogView : public Component {
protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    static constexpr size_t LINE_COUNT = 14;

    void Add(const std::string& line);

    std::vector<std::string> _lines;
    int _listener = 0;
};
