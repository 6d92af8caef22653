#pragma once

#include <string>

#include "data/model/records/races/GroupMember.h"

class Fields;

namespace ServerDatas {

// A member of the player's group in the hero event.
struct GroupHeroInfo : GroupMember {
    std::string start_stage;  // at which they joined; 0 or "" before
    std::string clear_stage;  // how many they have cleared since; the group is ranked by it
    std::string gauge;
    std::string rank;  // 0 or "" until the server has settled it at the end
    std::string parlo_member_id;

    int ClearCount() const;
    int Points() const override { return ClearCount(); }

    void Describe(Fields& field);
};

// The player's own entry.
struct HeroInfo : GroupHeroInfo {
    bool IsRewardable() const;  // they have taken part, and their place is not settled yet

    // Whether the entry for this run of the event has to be fetched before any other call.
    static bool IsCheckServerModel(int subevent_id);
};

}  // namespace ServerDatas
