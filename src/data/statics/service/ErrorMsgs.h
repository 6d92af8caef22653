#pragma once

#include <string>
#include <string_view>

class Fields;

namespace ServerStatics {

// What the player is told of an error of the game server, and what the game does then.
struct ErrorMsgs {
    int code = 0;
    std::string msg;  // text key
    int type = 0;     // a ServerDatas::ErrorMsgs::Type

    ErrorMsgs& Set(int newCode, std::string_view newMsg, int newType);  // for a code that has no row

    int GetKey() const { return code; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
