#pragma once

#include <string>

#include "data/model/records/races/GroupMember.h"
#include "data/statics/Setting.h"

class Fields;

// Points for a player's own prize in the team royale
inline constexpr Setting ROYALE_PERSONAL_MISSION_GOAL{"royale_personal_mission_goal", 100};

namespace ServerDatas {

// A member of a team in the laser royale. The server draws these teams, and sets some against each other in a section.
struct RoyaleRaceInfo : GroupMember {
    std::string cnt;  // their score
    std::string section_id, tier, rank, parlo_member_id;

    int Points() const override;

    void Describe(Fields& field);
};

// A team of the player's section.
struct RoyaleSectionInfo {
    std::string user_id;  // of the member whose picture stands for it
    std::string race_id, section_id, group_id, total_cnt;
    std::string best_img_url;  // that picture, encrypted
    std::string updated;

    bool IsMyTeam() const;
    int TotalScore() const;

    void Describe(Fields& field);
};

// The player's own mission in it.
struct RoyalePrivateInfo {
    std::string cnt, is_complete;
    std::string send_heart_time;  // seconds since 1970
    std::string rv_heart_times, updated;

    bool IsCompleted() const { return is_complete == "1"; }
    bool IsRewardable() const;  // the goal is reached

    void Describe(Fields& field);
};

}  // namespace ServerDatas
