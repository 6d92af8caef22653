#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// The player's team in the burrito event, in which its members gather points towards one goal.
struct BurritoTeamInfo {
    std::string team_id, name, emblem;
    int total = 0;

    void Describe(Fields& field);
};

// One member's share of it.
struct BurritoUserInfo {
    std::string user_id, team_id, race_id, nickname;
    std::string img_url;  // encrypted
    std::string img_id;   // "1": has a picture
    int leader = 0;       // 1 for the leader
    int point = 0;
    bool left = false;    // they are no longer in the team
    bool reward = false;  // they have taken it, or have had no part in it
    std::string updated;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
