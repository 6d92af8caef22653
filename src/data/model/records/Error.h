#pragma once

#include <optional>
#include <string>

class Fields;

namespace ServerDatas {

// Why a call to the game server has failed. The server gives it with its reply; for a call that never got there the
// game makes one itself.
struct Error {
    std::optional<std::string> code;  // a number: "-9999" for a failed request, "-8888" for no answer
    std::optional<std::string> msg;
    std::optional<std::string> data;  // shown to developers only
    std::optional<std::string> api;   // the call

    void Describe(Fields& field);
};

}  // namespace ServerDatas
