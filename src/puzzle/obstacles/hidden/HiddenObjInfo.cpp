/*
 * Lists the cells of an object: with 9 columns, index 10 and size 2 × 2 give 10, 19, 11, 20.
 */
#include "puzzle/obstacles/hidden/HiddenObjInfo.h"

#include "puzzle/board/BoardSize.h"

std::vector<int> HiddenObjInfo::GetOccupiedIndice() const {
    std::vector<int> cells;
    for (int column = 0; column < width; ++column)
        for (int row = 0; row < height; ++row) cells.push_back(index + column + row * BoardSize::columns);
    return cells;
}
