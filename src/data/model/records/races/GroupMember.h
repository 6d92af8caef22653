#pragma once

#include <string>

namespace ServerDatas {

// A player in the group of a race. Each race has its own name for the points by which the group is ranked.
struct GroupMember {
    std::string race_id;  // the subevent_id of the race
    std::string group_id, user_id;
    std::string created, updated;   // dates, which decide between equal points
    std::string nickname, img_url;  // encrypted
    std::string lang, tz;           // "ko" and "9:00", for the push message to whoever is overtaken

    virtual ~GroupMember() = default;
    virtual int Points() const = 0;
};

}  // namespace ServerDatas
