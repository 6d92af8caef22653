/*
 * Reads the size of a struck rectangle from text and lists the board cells it covers.
 */
#include "stage/events/InGameSplashAttackInfo.h"

#include <algorithm>

#include "engine/values/Text.h"
#include "puzzle/board/BoardSize.h"

std::optional<InGameSplashAttackInfo::Size> InGameSplashAttackInfo::Size::Read(std::string_view text) {
    const auto parts = Text::Split(text, 'x');
    if (parts.size() != 2) return std::nullopt;
    const auto rows = Text::ParseInt(parts[0]), columns = Text::ParseInt(parts[1]);
    // Both sides must be numbers of at least 1; "0x3" gives none.
    if (!rows || !columns || *rows < 1 || *columns < 1) return std::nullopt;
    return Size{std::min(*rows, BoardSize::rows), std::min(*columns, BoardSize::columns)};
}

std::vector<int> InGameSplashAttackInfo::GetIndice() const {
    // Cells are numbered row by row: with 9 columns, index 20 is row 2, column 2.
    const int top = index / BoardSize::columns, left = index % BoardSize::columns;
    std::vector<int> cells;
    // The area is cut off at the edges, so there may be fewer cells than CellCount says.
    for (int row = top; row < std::min(top + size.rows, BoardSize::rows); ++row)
        for (int column = left; column < std::min(left + size.columns, BoardSize::columns); ++column)
            cells.push_back(column + row * BoardSize::columns);
    return cells;
}
