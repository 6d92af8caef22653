/*
 * Finds where the water enters and leaves a cell by looking up the cells beside it in the way; on
 * a ring the first and last cells count as neighbours.
 */
#include "puzzle/obstacles/water/WaterwayData.h"

#include "puzzle/board/EDirection.h"

WaterwayData::CenterDirection WaterwayData::GetCenterDirectionAt(int cell) const {
    const auto place = std::ranges::find(way, cell);
    if (place == way.end()) return {};
    const int previous = place != way.begin() ? place[-1] : isCircular ? way.back() : -1;
    const int next = place + 1 != way.end() ? place[1] : isCircular ? way.front() : -1;
    return {previous < 0 ? EDirection::NONE : EDirectionUtil::GetDirectionAToB(previous, cell),
            next < 0 ? EDirection::NONE : EDirectionUtil::GetDirectionAToB(cell, next)};
}
