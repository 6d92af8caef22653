#pragma once

#include <array>
#include <vector>

#include "puzzle/cycle/EBlockRemovalType.h"

// A shape of blocks of one colour around one cell.
struct MatchInfo {
    int srcIndex = -1;               // where it leaves a special block
    std::array<int, 4> arms{};       // by EDirection4, so many cells beside the source: 0 to 2
    std::vector<int> matchedIndice;  // all cells, the source among them
    bool isRectMatch = false;        // with a square of two by two

    int Score() const { return int(matchedIndice.size()); }
    int RowCount() const { return arms[1] + arms[3]; }  // beside the source
    int ColumnCount() const { return arms[0] + arms[2]; }
    bool IsStraight() const { return RowCount() == 0 || ColumnCount() == 0; }
    EBlockRemovalType RemovalType() const;

    void Add(int cell);       // ignores a cell that it has already
    void RemoveStickedOut();  // the single cell beside a line
    void Clear();
};
