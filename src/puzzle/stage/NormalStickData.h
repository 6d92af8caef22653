#pragma once

#include "engine/values/Fields.h"

// A stick between two neighbouring cells. No block passes it.
struct NormalStickData {
    int lhsIndex = 0;
    int rhsIndex = 0;
    int type = 0;  // EObstacleType

    bool IsOn(int a, int b) const { return (lhsIndex == a && rhsIndex == b) || (lhsIndex == b && rhsIndex == a); }

    void Describe(Fields& field) {
        field("inLhs", lhsIndex);
        field("inRhs", rhsIndex);
        FIELDS(field, type);
    }
};
