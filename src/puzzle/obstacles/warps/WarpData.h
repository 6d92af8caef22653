#pragma once

#include "engine/values/Fields.h"

// A warp: a block that leaves the source cell over one edge comes in at the destination over another.
// Edges are numbered top 0, right 1, bottom 2, left 3.
struct WarpData {
    int srcIndex = 0;
    int srcDirection = 0;
    int dstIndex = 0;
    int dstDirection = 0;

    void Describe(Fields& field) { FIELDS(field, srcIndex, dstIndex, srcDirection, dstDirection); }
};
