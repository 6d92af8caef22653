#pragma once

#include "data/model/records/races/GroupMember.h"

class Fields;

namespace ServerDatas {

// A member of the player's group in the taco race.
struct GroupRaceInfo : GroupMember {
    std::string waffle_cnt;  // the server's name for tacos
    std::string current_stage, parlo_member_id;

    int Points() const override;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
