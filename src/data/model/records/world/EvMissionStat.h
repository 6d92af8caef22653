#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// A mission of an event's world that the player has begun or done.
struct EvMissionStat {
    int clear = 0;  // 0 until it is done
    std::string complete_tm;
    double tm = 0;  // when they did it, ms since 1970
    std::string event_id, id;

    bool isClear() const { return clear != 0; }

    void Describe(Fields& field);
};

}  // namespace ServerDatas
