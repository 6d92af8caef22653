#pragma once

#include "engine/values/Fields.h"

// A receiver of the stage, and the side to which it fires: top 0, right 1, bottom 2, left 3.
struct RCReceiverData {
    int index = 0;
    int direction = 0;

    void Describe(Fields& field) { FIELDS(field, index, direction); }
};
