#pragma once

#include <vector>

// Chooses the cell on which a booster's block lands when the stage opens.
class InGamePassiveItemTargeter {
public:
    // -1 when the board has no room at all: that block is left out then.
    int GetTarget(int itemType, const std::vector<int>& excluded) const;
    int GetTargetOnList(const std::vector<int>& excluded, std::vector<int> candidates) const;
    bool CheckValid(int cell, const std::vector<int>& excluded) const;
};
