#pragma once

#include <vector>

#include "engine/values/Fields.h"
#include "puzzle/stage/CellType.h"

// What the stage puts in front of the blocks: where baby blocks want to go, and both ends of warps.
struct ForeObjectData {
    std::vector<CellType> foreObjectTypes;  // EForeObjType

    void SetForeObjectType(int cell, int type);  // EMPTY takes away what is there

    void Describe(Fields& field) { field("trigger_type", foreObjectTypes, Fields::UNLESS_EMPTY); }
    void DecodeFromCustomData(const Json& json);
};
