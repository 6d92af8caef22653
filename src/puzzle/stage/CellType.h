#pragma once

#include <vector>

#include "engine/values/Fields.h"
#include "puzzle/stage/StageLists.h"

// What lies on one cell. Lists of these have each cell once.
struct CellType {
    int index = 0;
    int type = 0;

    static void Set(std::vector<CellType>& list, int cell, int type) {
        if (CellType* known = StageLists::FindAt(list, cell)) known->type = type;
        else list.push_back({cell, type});
    }

    void Describe(Fields& field) { FIELDS(field, index, type); }
};
