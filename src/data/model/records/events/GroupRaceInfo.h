#pragma once

#include <string>

namespace ServerDatas {

// A member of the player's group in a race.
// Not built: the races, and all of this record but the score
struct GroupRaceInfo {
    std::string taco_cnt;
};

}  // namespace ServerDatas
