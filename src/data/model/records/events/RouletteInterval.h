#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// When the player last had the roulette, as the game server counts it.
struct RouletteInterval {
    std::string play_time, last_chk, today;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
