#pragma once

#include <vector>

#include "engine/values/Fields.h"

// A book of the stage: where it stands, and the papers that it throws when it opens.
struct BookData {
    int index = 0;
    int paperCount = 0;
    int bookType = 0;              // its colour, 0 to 3
    int coverDirection = 0;        // the side to which it opens: top 0, right 1, bottom 2, left 3
    std::vector<int> childIndice;  // where the papers go first

    void Describe(Fields& field) {
        FIELDS(field, index);
        field("count", paperCount);
        field("type", bookType);
        field("direction", coverDirection);
        field("indice", childIndice, Fields::UNLESS_EMPTY);
    }
};
