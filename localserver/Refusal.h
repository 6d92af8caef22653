#pragma once

#include <string>

namespace Local {

// Thrown to end a request with an error for the client. Nothing that the request did so far stays. Each code has a row
// in content/tables/error_msgs, which says what the game does about it.
struct Refusal {
    static constexpr int UNKNOWN_CALL = 9001;
    static constexpr int BAD_ARGUMENT = 9002;
    static constexpr int NOT_SIGNED_IN = 9003;  // the user id is unknown, or bound to another device
    static constexpr int NOT_ALLOWED = 9004;    // by a rule of the game: no cash, taken already

    int code;
    std::string reason;  // for developers
    std::string path = {};
};

// Thrown to end a request with an HTTP status and no reply. Nothing that the request did so far stays.
struct BadRequest {
    static constexpr int UNREADABLE = 400;
    static constexpr int TOO_LARGE = 413;

    int status;
};

}  // namespace Local
