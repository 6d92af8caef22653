#pragma once

#include <algorithm>
#include <vector>

#include "engine/values/Fields.h"

// The bunnies that hide under the bushes of a stage.
struct BushBunnyData {
    bool isRandomSetting = false;
    int bunnyCount = 0;  // those that find a bush by themselves
    std::vector<int> bunnyIndice;

    bool HasBunnyAt(int cell) const { return std::ranges::find(bunnyIndice, cell) != bunnyIndice.end(); }
    void Clear() { bunnyIndice.clear(); }

    void Describe(Fields& field) {
        field("isRandomSetting", isRandomSetting);
        field("bunnyCount", bunnyCount);
        field("bunnyIndice", bunnyIndice, Fields::UNLESS_EMPTY);
    }
    void EncodeToCustomData(Json& json) const {
        if (bunnyCount < 1) json = Json::Object();
    }  // as if there were none
};
