#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// The prize for a place in a group that races for something.
struct RaceReward {
    int id = 0, rank = 0;
    std::string item_ids;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

struct HeroReward : RaceReward {};
struct PunchReward : RaceReward {};
struct WaffleRacingReward : RaceReward {};  // of the taco race

}  // namespace ServerStatics
