#pragma once

#include <algorithm>
#include <vector>

#include "engine/values/Fields.h"

// Cells that lie under one sheet of bubble wrap.
struct BubbleWrapData {
    std::vector<int> groupIndice;
    bool alone = false;

    void Add(int cell) {
        if (!Has(cell)) groupIndice.push_back(cell);
    }
    bool Has(int cell) const { return std::ranges::find(groupIndice, cell) != groupIndice.end(); }
    void Set(const std::vector<int>& cells) {  // in addition to those that it has
        for (const int cell : cells) Add(cell);
    }
    void Remove(int cell) { std::erase(groupIndice, cell); }
    int Count() const { return int(groupIndice.size()); }

    void Describe(Fields& field) {
        field("group_list", groupIndice, Fields::UNLESS_EMPTY);
        field("alone", alone, Fields::UNLESS_EMPTY);
    }
};
