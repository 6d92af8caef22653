/*
 * Keeps the cells of one shape and trims it; Add lets no cell in twice, so the length of the list
 * can serve as the score that picks the removal type.
 */
#include "puzzle/cycle/matching/MatchInfo.h"

#include <algorithm>

#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/cycle/removal/BlockRemovalInfoMaker.h"

EBlockRemovalType MatchInfo::RemovalType() const {
    return isRectMatch ? EBlockRemovalType::NORMAL_4_RECT : BlockRemovalInfoMaker::GetRemovalType(Score());
}

void MatchInfo::Add(int cell) {
    if (std::ranges::find(matchedIndice, cell) == matchedIndice.end()) matchedIndice.push_back(cell);
}

void MatchInfo::RemoveStickedOut() {
    using namespace EDirection4;
    const bool isInRow = RowCount() == 1;
    if (IsStraight() || (!isInRow && ColumnCount() != 1)) return;
    const int before = isInRow ? LEFT : TOP, after = isInRow ? RIGHT : BOTTOM;
    const int step = isInRow ? 1 : BoardSize::columns;
    // With 9 columns, source 40, two cells on its left and 31 above it, step is 9 and 31 goes; 38,
    // 39 and 40 remain.
    std::erase(matchedIndice, arms[size_t(before)] ? srcIndex - step : srcIndex + step);
    arms[size_t(before)] = arms[size_t(after)] = 0;
}

void MatchInfo::Clear() {
    srcIndex = -1;
    arms = {};
    matchedIndice.clear();
    isRectMatch = false;
}
