#pragma once

#include <vector>

#include "engine/values/Fields.h"

// One hidden object: its first cell, and its size in cells.
struct HiddenObjInfo {
    int index = 0;
    int type = 0;
    int width = 0, height = 0;
    std::vector<int> occupiedIndice;  // filled in when it is placed

    void Describe(Fields& field) {
        field("index", index);
        field("type", type);
        field("width", width);
        field("height", height);
    }
};
