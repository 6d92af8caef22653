#pragma once

#include <vector>

#include "engine/values/Fields.h"

// One hidden object: its upper left cell, and its size in cells.
struct HiddenObjInfo {
    int index = 0;
    int type = 0;
    int width = 0, height = 0;

    std::vector<int> GetOccupiedIndice() const;  // on the board in play, column by column

    void Describe(Fields& field) { FIELDS(field, index, type, width, height); }
};
