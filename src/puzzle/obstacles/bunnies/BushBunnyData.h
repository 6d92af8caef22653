#pragma once

#include <algorithm>
#include <vector>

#include "engine/values/Fields.h"

// The bunnies that hide under the bushes of a stage.
struct BushBunnyData {
    bool isRandomSetting = false;
    int bunnyCount = 0;  // those that find a bush by themselves, or the size of the list
    std::vector<int> bunnyIndice;

    bool HasBunnyAt(int cell) const { return std::ranges::find(bunnyIndice, cell) != bunnyIndice.end(); }
    int GetTotalBunnyCount() const { return int(bunnyIndice.size()); }

    void SetExistenceAt(int cell, bool exists) {
        if (!exists) std::erase(bunnyIndice, cell);
        else if (!HasBunnyAt(cell)) bunnyIndice.push_back(cell);
        bunnyCount = GetTotalBunnyCount();
    }
    void RemoveBunnyIndex(int cell) { SetExistenceAt(cell, false); }
    void SetRandomSettingValue(int count) { *this = {count != 0, count, {}}; }
    void Clear() { bunnyIndice.clear(); }

    void Describe(Fields& field) {
        FIELDS(field, isRandomSetting, bunnyCount);
        field("bunnyIndice", bunnyIndice, Fields::UNLESS_EMPTY);
    }
    void EncodeToCustomData(Json& json) const {
        if (bunnyCount < 1) json = Json::Object();
    }  // as if there were none
};
