/*
 * Turns a step given relative to a gravity into a board direction and looks up the neighbour
 * there; a gravity that isn't straight gives -1.
 */
#include "puzzle/cycle/GravityIndexHelper.h"

#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/cycle/GravityManager.h"

int GravityIndexHelper::GetNextIndex(int cell, int gravity, int relativeDirection) {
    if (!EDirectionUtil::IsTopRightBottomLeft(gravity)) return -1;
    if (relativeDirection < EDirection::RIGHT || relativeDirection > EDirection::LEFT) return -1;
    return IndexUtil::GetIndexByDirection(cell, GravityManager::GetMovingDirection(gravity, relativeDirection));
}
