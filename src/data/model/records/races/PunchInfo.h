#pragma once

#include <string>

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
struct GroupPunchInfo {
    std::string race_id, group_id, user_id, current_stage;
    std::string score;  // by which the group is ranked
    std::string created, updated;
    std::string nickname, img_url, parlo_member_id, lang, tz;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
