#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// A slot of the roulette wheel.
struct RouletteReward {
    int id = 0;
    int event_id = 0;  // the subevent_id of its wheel
    int send_type = 0;
    std::string name;
    std::string item_ids;  // more than one item is the jackpot
    std::string reward_count_range;
    std::string icon;           // in "Textures/CommonReward/"
    int rate = 0;               // its chance among the others
    float outback_percent = 0;  // the chance that the wheel overshoots it and swings back

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
