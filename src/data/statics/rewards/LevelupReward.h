#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// A step of the level-up event. The last row is its goal.
struct LevelupReward {
    int id = 0;            // from 1
    int target_stage = 0;  // so many stages cleared
    std::string item_ids;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
