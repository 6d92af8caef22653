#pragma once

#include <algorithm>
#include <vector>

#include "engine/values/Fields.h"

// An ice box of the stage, and the blocks that it holds.
struct IceBoxData {
    static constexpr int NO_BOX = -1;

    int index = 0;
    std::vector<int> types;
    int id = NO_BOX;  // of its box, while the stage runs

    bool HasType(int blockType) const { return std::ranges::find(types, blockType) != types.end(); }

    void Describe(Fields& field) {
        FIELDS(field, index);
        field("types", types, Fields::UNLESS_EMPTY);
    }
};
