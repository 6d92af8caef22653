#pragma once

#include <vector>

#include "engine/Fields.h"

// A drone of the stage: what it collects, and what it drops afterwards.
struct DroneData {
    explicit DroneData(int cell = 0) : index(cell) {}

    int index;
    int blockType = 0;
    int blockCount = 0;
    int dropIndex = 0;
    int dropBlockType = 0;
    int order = -1;
    std::vector<int> dropIndice;
    std::vector<int> dropBlockTypes;

    void Describe(Fields& field) {
        field("index", index);
        field("block_type", blockType);
        field("block_count", blockCount);
        field("drop_index", dropIndex);
        field("drop_block_type", dropBlockType);
        field("order", order);
        field("drop_Indice", dropIndice, Fields::UNLESS_EMPTY);
        field("drop_block_types", dropBlockTypes, Fields::UNLESS_EMPTY);
    }
};
