#pragma once

#include "engine/values/Fields.h"

// A popcorn machine of the stage.
struct PopcornMachineData {
    int index = 0;
    int popcornCount = 0;

    void Describe(Fields& field) {
        FIELDS(field, index);
        field("popcorn_count", popcornCount);
    }
};
