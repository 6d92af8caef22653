#pragma once

#include <optional>
#include <vector>

#include "engine/Math.h"

// One step of a robot cleaner: where it moves to, and the cells that it clears on getting there.
struct CleanerRemovalInfoData {
    Vector2 pos;
    std::vector<int> removingIndice;
};

// The path of one shot. Every removal that the cleaner causes carries it.
struct CleanerRemovalInfo {
    void Add(Vector2 pos, int index);  // a cell that the path has already is left out
    void Add(Vector2 pos, const std::vector<int>& removingIndice);
    std::optional<CleanerRemovalInfoData> GetNext();  // takes the first step off
    Vector3 GetLastPos() const;
    void Clear();

    int srcIndex = -1;
    bool hasPaint = false;               // it spreads paint as it goes
    std::vector<int> allRemovingIndice;  // every cell that it clears; cheese balls jump there

private:
    std::vector<CleanerRemovalInfoData> _datas;
};
