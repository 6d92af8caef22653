#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// The player's account.
struct UserInfo {
    std::string platform_id;
    std::string id;         // the player's number at the game server
    std::string device_id;  // on which the account was used last
    std::string status;     // a number of EUserStatus
    std::string created;    // a date
    std::string updated, player_id;

    void Describe(Fields& field);

    static std::string GetNickname();
};

}  // namespace ServerDatas
