#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// What clearing a stage gives.
struct StageReward {
    int stage_index = 0;
    std::string item_ids;

    int GetKey() const { return stage_index; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
