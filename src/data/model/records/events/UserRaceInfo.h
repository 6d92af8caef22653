#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// The player's entry in the taco race.
struct UserRaceInfo {
    std::string race_id, group_id, user_id;
    std::string start_stage, current_stage;
    int waffle_cnt = 0;
    int rank = 0;  // 0 until the server has given one
    std::string updated, parlo_member_id, lang, tz;

    int taco_cnt() const { return waffle_cnt; }
    void Describe(Fields& field);
};

}  // namespace ServerDatas
