#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// A team, as a search finds it.
struct TeamInfo {
    int id = 0;
    std::string name;
    std::string emblem;  // a number
    std::string is_open;
    std::string min_level;  // of whoever may join
    std::string member_count, max_count, intro;
    int player_count = 0;  // members who aren't neighbours; 0 for a team that stays without them
    std::string status;    // the game doesn't interpret it
    int help_count = 0;
    std::string leader_id;
    std::string level, r2_point;  // the stages that its members have cleared, and those of the icy night
    std::string created, updated;

    bool IsPublic() const { return is_open == "1"; }
    std::string PublicToString() const;  // in the player's language

    void Describe(Fields& field);
};

// The team that the player is in.
struct MyTeamInfo : TeamInfo {
    void UpdateHelpCount() { ++help_count; }
};

}  // namespace ServerDatas
