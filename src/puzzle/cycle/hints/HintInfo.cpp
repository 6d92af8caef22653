/*
 * Fills and resets a hinted move; SetInfo stores the destination before it copies the match,
 * because SetMatchIndex leaves out the cell that equals it.
 */
#include "puzzle/cycle/hints/HintInfo.h"

void HintInfo::SetInfo(int target, int swapIndex, const std::vector<int>& matchedIndice) {
    targetIndex = target;
    indexToSwap = swapIndex;
    matchIndice.clear();
    for (const int cell : matchedIndice) SetMatchIndex(cell);
}

void HintInfo::SetMatchIndex(int cell) {
    if (cell != indexToSwap) matchIndice.push_back(cell);
}

void HintInfo::SetSpecialBlockInfo(int target, bool isSpecial) {
    targetIndex = target;
    isSpecialBlock = isSpecial;
}

void HintInfo::Clear() {
    targetIndex = indexToSwap = -1;
    isSpecialBlock = false;
    matchIndice.clear();
}
