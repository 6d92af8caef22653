#pragma once

#include <string>

// A window for developers with the latest warnings and the frame rate.
// Not built: the log window
class SimpleLogger {
public:
    static void Create(const std::string& /*name*/, int /*x*/, int /*y*/) {}
};
