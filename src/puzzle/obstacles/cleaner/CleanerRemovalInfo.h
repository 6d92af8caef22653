#pragma once

#include <vector>

// The way of a robot cleaner over the board.
struct CleanerRemovalInfo {
    bool hasPaint = false;               // it spreads paint as it goes
    std::vector<int> allRemovingIndice;  // every cell that it clears; cheese balls jump there
};
