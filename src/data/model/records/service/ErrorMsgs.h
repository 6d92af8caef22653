#pragma once

#include <string>

namespace ServerDatas {

// What the player is told of a failed call, and what the game does then.
struct ErrorMsgs {
    enum Type : int {
        NONE,
        PASS,
        SHOWPOPUP_RETRY,
        SHOWPOPUP_CONFIRM,
        GOTO_TITLE,
        EXIT_GAME,
        MIN_CLIENT_UPDATE,
        BLACK_LIST_USER,
        INVALID_DEVICE_ID,
        PASS_WITH_INDICATOR,
    };

    int code = 0;
    std::string msg;
    int type = NONE;
};

}  // namespace ServerDatas
