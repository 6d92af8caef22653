#pragma once

#include <vector>

#include "engine/values/Fields.h"

// A drone of the stage: what it collects, and what it drops afterwards.
struct DroneData {
    DroneData() = default;
    explicit DroneData(int cell) : index(cell), order(-1) {}

    int index = 0;
    int blockType = 0;
    int blockCount = 0;
    int dropIndex = 0;
    int dropBlockType = 0;
    int order = 0;  // the lower one fills first
    std::vector<int> dropIndice;
    std::vector<int> dropBlockTypes;

    void Describe(Fields& field) {
        FIELDS(field, index);
        field("block_type", blockType);
        field("block_count", blockCount);
        field("drop_index", dropIndex);
        field("drop_block_type", dropBlockType);
        FIELDS(field, order);
        field("drop_Indice", dropIndice, Fields::UNLESS_EMPTY);
        field("drop_block_types", dropBlockTypes, Fields::UNLESS_EMPTY);
    }
};
