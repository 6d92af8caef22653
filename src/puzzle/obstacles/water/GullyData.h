/*
 * Holds the cells of one gully and whether it has water from the start, and reads them from the
 * stage's fields. Its questions about cells all rest on a search through the list.
 */
#pragma once

#include <algorithm>
#include <vector>

#include "engine/values/Fields.h"

// A gully: cells that fill with water together when it rains.
struct GullyData {
    explicit GullyData(int id = 0) : id(id) {}

    std::vector<int> indice;
    int id;
    bool startWithWater = false;

    bool IsGullyIndex(int cell) const { return std::ranges::find(indice, cell) != indice.end(); }
    bool HasDuplicateItem(const std::vector<int>& cells) const {
        return std::ranges::any_of(cells, [this](int cell) { return IsGullyIndex(cell); });
    }
    // Order does not count: with indice {3, 4} the cells {4, 3} are the same, while {3} fails by
    // its size.
    bool IsSameIndice(const std::vector<int>& cells) const {
        return cells.size() == indice.size() &&
               std::ranges::all_of(cells, [this](int cell) { return IsGullyIndex(cell); });
    }

    void Describe(Fields& field) {
        FIELDS(field, indice, id);
        field("start_with_water", startWithWater);
    }
};
