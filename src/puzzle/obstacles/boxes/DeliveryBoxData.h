#pragma once

#include <algorithm>
#include <vector>

#include "engine/values/Fields.h"

// A delivery box of the stage, and the blocks that it holds.
struct DeliveryBoxData {
    int index = 0;
    std::vector<int> types;

    bool HasType(int blockType) const { return std::ranges::find(types, blockType) != types.end(); }

    void Describe(Fields& field) {
        FIELDS(field, index);
        field("types", types, Fields::UNLESS_EMPTY);
    }
};
