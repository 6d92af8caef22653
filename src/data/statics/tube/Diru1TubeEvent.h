#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// How the runs of one season of the tube mode are set up.
struct Diru1TubeEvent {
    int id = 0;
    int campaign = 0;  // the subevent_id of its season
    int type = 0;      // the game doesn't interpret it
    int initial_turn = 0;
    float cleaner_gauge = 0;       // when the gauge is full; 0 or less counts as 1
    std::string like_effect_step;  // the likes for which each of three effects plays: "0-30,31-70,71-100"
    std::string tier_step;         // "2,2,3": the tiers of a run's first levels; from the last entry on they are random
    // Players at these places of their group get the later rewards so many days sooner:
    //   {"data": [{"level": "31-50", "day": 2}]}
    std::string low_rank_supporter;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
