#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// A member of the player's group in the taco race. The groups of the other races use the same names.
struct GroupRaceInfo {
    std::string race_id;  // the subevent_id of the race
    std::string group_id, user_id, current_stage;
    std::string waffle_cnt;        // the server's name for tacos
    std::string created, updated;  // dates, which decide between equal counts
    std::string nickname, img_url, parlo_member_id;
    std::string lang, tz;  // "ko" and "9:00", for the push message to whoever is overtaken

    const std::string& taco_cnt() const { return waffle_cnt; }

    void Describe(Fields& field);
};

}  // namespace ServerDatas
