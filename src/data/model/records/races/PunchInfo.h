#pragma once

#include <string>

#include "data/model/records/races/GroupMember.h"

class Fields;

namespace ServerDatas {

// The player's entry in the punch event.
struct PunchInfo {
    std::string race_id, group_id, user_id;
    std::string start_stage, current_stage;
    std::string score, pu, rank;
    std::string updated, parlo_member_id, lang, tz;

    void Describe(Fields& field);
};

// A member of their group.
struct GroupPunchInfo : GroupMember {
    std::string score, current_stage, parlo_member_id;

    int Points() const override;
    void Describe(Fields& field);
};

}  // namespace ServerDatas
