#pragma once

#include <cstdint>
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

    // Only while the account is on another device, and about this one:
    std::int64_t log_idx = 0;  // of the last upload that the server has booked from here
    bool log_fits = false;     // nobody has played on since, so that the next one can still be booked

    void Describe(Fields& field);

    static std::string GetNickname();
};

}  // namespace ServerDatas
