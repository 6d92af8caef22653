#pragma once

#include <vector>

#include "puzzle/cycle/EBlockRemovalType.h"

// A move that the player could make: a block into the next cell, or the use of a special block.
struct HintInfo {
    int targetIndex = -1;          // the block's cell
    int indexToSwap = -1;          // where it goes
    bool isSpecialBlock = false;   // it is used where it stands
    std::vector<int> matchIndice;  // the match that follows, but for the cell where the block goes
    EBlockRemovalType blockRemovalType = EBlockRemovalType::NOT_DEFINED;

    void SetInfo(int target, int swapIndex, const std::vector<int>& matchedIndice);
    void SetMatchIndex(int cell);
    void SetSpecialBlockInfo(int target, bool isSpecial);
    void Clear();
};
