#pragma once

#include <string>

// What came of reading, loading or starting a story script.
struct [[nodiscard]] ScriptResult {
    std::string error;  // for developers; empty when all went well

    explicit operator bool() const { return error.empty(); }
};
