#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// What a delivery box of the tube mode can hold.
struct TubeReward {
    int id = 0;
    int item_id = 0;  // a slot; its rows are versions of one reward
    int day = 0;      // of the season, from which this version holds
    int rate = 0;     // its weight in the draw
    std::string items;
    int limit = 0;  // how many of its group a run may collect; the group's first row counts
    int limit_group = 0;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

// A place in a tier that is rewarded when the season ends.
struct TubeFinalReward {
    int id = 0, tier = 0;
    int rank = 0;  // from 1
    std::string item_ids;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
