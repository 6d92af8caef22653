#pragma once

#include <algorithm>
#include <vector>

#include "engine/values/Fields.h"

// A waterway: its cells in the order in which they flow.
struct WaterwayData {
    explicit WaterwayData(int id = 0) : id(id) {}

    std::vector<int> way;
    std::vector<int> floatingTypes;  // what floats on each cell (EFloatingObjectType)
    int id;
    bool isDependentOnRain = false;  // flows only while it rains
    bool isCircular = false;         // the last cell flows into the first

    bool IsWaterwayIndex(int cell) const { return std::ranges::find(way, cell) != way.end(); }

    // EDirection from the cell before and to the one after; NONE where the way has none.
    struct CenterDirection {
        int in = -1, out = -1;
    };
    CenterDirection GetCenterDirectionAt(int cell) const;

    void Describe(Fields& field) {
        FIELDS(field, way);
        field("floating_types", floatingTypes);
        FIELDS(field, id);
        field("is_dependent_rain", isDependentOnRain);
        FIELDS(field, isCircular);
    }
};
