#pragma once

#include <vector>

#include "engine/values/Fields.h"

// A toaster of the stage, and the cells onto which its bread falls.
struct ToasterData {
    int index = 0;
    int breadCount = 0;
    std::vector<int> breadIndice;

    void Describe(Fields& field) {
        FIELDS(field, index);
        field("count", breadCount);
        field("indice", breadIndice);
    }
};
