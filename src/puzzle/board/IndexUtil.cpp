/*
 * Turns a cell index into other cell indices: neighbours, whole lines, round blast areas, and the
 * distances between two cells. The stepping functions return -1 at the board's end, and the area
 * functions build on them or on row and column arithmetic. The collecting functions take a list by
 * value, extend it through AddCell and hand it back, so calls can be chained by moving the list
 * along. Nothing is kept between calls; apart from the random draws, a result depends only on the
 * arguments and on BoardSize.
 */
#include "puzzle/board/IndexUtil.h"

#include <algorithm>
#include <cstdlib>
#include <span>

#include "engine/Log.h"
#include "engine/values/Random.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"

namespace IndexUtil {

namespace {

bool Holds(const Indice& list, int index) { return std::find(list.begin(), list.end(), index) != list.end(); }

// Keeps the order in which cells were first added. It does not test that the index is on the
// board, so callers pass cells only.
void AddCell(int index, Indice& result, const Indice& excluded) {
    if (!Holds(excluded, index) && !Holds(result, index)) result.push_back(index);
}

// Both are right for cells only: division and remainder of -1 give row 0 and column -1.
int Row(int index) { return index / BoardSize::columns; }
int Column(int index) { return index % BoardSize::columns; }

// Round blasts are rows of cells; by the distance from the middle row, how wide each is.
using RoundShape = std::span<const int>;
// Half a width goes to each side and the middle cell comes on top, so 4, 4, 2 means rows of 5, 5
// and 3 cells. With the rows above and below mirrored, that makes 5 + 2 × 5 + 2 × 3 = 21 cells,
// the source included.
constexpr int CIRCLE[] = {4, 4, 2};
constexpr int CIRCLE_LV2[] = {6, 6, 4, 2};
constexpr int HYPER_CIRCLE[] = {6, 6, 6, 4};
constexpr int SUPER_CIRCLE[] = {8, 8, 8, 8, 6};

// Collects from the lowest row to the highest, each row from left to right. The source can only be
// left out in its own row (k = 0); in the other rows the middle cell is always wanted.
Indice GetRoundIndice(RoundShape widths, int index, Indice result, const Indice& excluded, bool includesItself) {
    int farthest = int(widths.size()) - 1;
    for (int k = farthest; k >= -farthest; --k) {
        int middle = index + k * BoardSize::columns;
        // A row beyond the top or bottom has no cells. It has to be skipped here, since
        // GetHorizontalBlockIndice does not check its index.
        if (!IsCell(middle)) continue;
        result = GetHorizontalBlockIndice(middle, widths[size_t(std::abs(k))], k != 0 || includesItself,
                                          std::move(result), excluded);
    }
    return result;
}

// The same shape as GetRoundIndice, tested without building a list. Rows off the board drop out
// because IsOnHorizontalRange demands two cells.
bool IsOnRound(RoundShape widths, int source, int target) {
    if (source == target) return true;
    int farthest = int(widths.size()) - 1;
    for (int k = -farthest; k <= farthest; ++k)
        if (IsOnHorizontalRange(source + k * BoardSize::columns, target, widths[size_t(std::abs(k))])) return true;
    return false;
}

}  // namespace

// From cell to cell

bool IsCell(int index) { return index >= 0 && index < BoardSize::cells; }

// The index has to be a cell: from -1, a step to the right would give 0, which looks like a valid
// answer.
int GetIndexByDirection(int index, int direction) {
    const int columns = BoardSize::columns;
    // Stepping sideways out of the last column would land in the first column of another row, so
    // those steps are refused by column. Leaving at the top or bottom gives an index outside the
    // range, which the IsCell test at the end catches.
    const bool isFirst = index % columns == 0, isLast = index % columns == columns - 1;
    int next = -1;
    switch (direction) {
        case EDirection::TOP: next = index - columns; break;
        case EDirection::TOP_RIGHT: next = isLast ? -1 : index - columns + 1; break;
        case EDirection::RIGHT: next = isLast ? -1 : index + 1; break;
        case EDirection::BOTTOM_RIGHT: next = isLast ? -1 : index + columns + 1; break;
        case EDirection::BOTTOM: next = index + columns; break;
        case EDirection::BOTTOM_LEFT: next = isFirst ? -1 : index + columns - 1; break;
        case EDirection::LEFT: next = isFirst ? -1 : index - 1; break;
        case EDirection::TOP_LEFT: next = isFirst ? -1 : index - columns - 1; break;
        default: break;
    }
    return IsCell(next) ? next : -1;
}

int GetIndexByDirectionIncludingPlant(int index, int direction) {
    // From a place outside, the only way leads inward, opposite to its side. 1005 is above cell 5:
    // side 1 gives (1 - 1 + 2) % 4 = 2, downwards, which returns 5; other directions return -1.
    if (index >= PLANT_INDEX_DELTA) {
        int side = index / PLANT_INDEX_DELTA, cell = index % PLANT_INDEX_DELTA;
        bool isInward = direction == EDirection4Util::ConvertEDirection4ToEDirection((side - 1 + 2) % 4);
        return isInward ? cell : -1;
    }
    int next = GetIndexByDirection(index, direction);
    if (next >= 0 || !IsCell(index) || !EDirectionUtil::IsTopRightBottomLeft(direction)) return next;
    // The straight directions are the even values from 0, so half of one plus 1 is the side: going
    // right (2) off the board gives 2000 + index.
    return index + (direction / 2 + 1) * PLANT_INDEX_DELTA;
}

int GetPlantIndexByDirection(int cradle, int direction) {
    // End point directions are straight ones shifted by a constant; taking it off lets both kinds
    // be handled alike.
    if (EDirectionUtil::IsEndPointDirection(direction)) direction -= EDirection::END_POINT_DELTA;
    if (!EDirectionUtil::IsTopRightBottomLeft(direction)) {
        Log::Error("IndexUtil::GetPlantIndexByDirection] direction is not defined");
        return -1;
    }
    // What feeds a cell lies against the flow: for a downward flow it is the cell above or, in the
    // top row, the place outside.
    return GetIndexByDirectionIncludingPlant(cradle, EDirectionUtil::GetOppositeDirection(direction));
}

int GetSideIndex(int index, int direction, int distance) {
    if (!EDirectionUtil::IsTopRightBottomLeft(direction)) return -1;
    // The walk ends at the first -1, because a further step from there could lead back onto the
    // board. A distance of 0 or less returns the index unchanged.
    for (; distance > 0 && index >= 0; --distance) index = GetIndexByDirection(index, direction);
    return index;
}

// Row and column are checked separately, so an offset past the right edge gives -1 instead of a
// cell in the next row.
int GetIndexByOffset(int index, int rows, int columns) {
    const int row = Row(index) + rows, column = Column(index) + columns;
    const bool isOnBoard = row >= 0 && row < BoardSize::rows && column >= 0 && column < BoardSize::columns;
    return isOnBoard ? column + row * BoardSize::columns : -1;
}

// How cells lie

bool IsSameRow(int lhs, int rhs) { return IsCell(lhs) && IsCell(rhs) && Row(lhs) == Row(rhs); }

bool IsCrossAdjacentIndex(int lhs, int rhs) {
    // The last cell of a row and the first of the next also differ by 1, hence the row test. A
    // difference of a full row needs none.
    int difference = std::abs(lhs - rhs);
    return (difference == 1 && IsSameRow(lhs, rhs)) || difference == BoardSize::columns;
}

// The target has to be a cell: a source at the edge has -1 as one of its sides, which would match
// a target of -1.
bool IsOnCross4Index(int source, int target) {
    for (int direction = EDirection::TOP; direction <= EDirection::LEFT; direction += 2)
        if (GetIndexByDirection(source, direction) == target) return true;
    return false;
}

// A corner counts as top or bottom, never as left or right, because rows are tested first. The
// index is not checked here; IsEdgeIndex does that before it asks.
int GetEdgePosition(int index) {
    if (Row(index) == 0) return EDirection::TOP;
    if (index >= BoardSize::cells - BoardSize::columns) return EDirection::BOTTOM;
    if (Column(index) == 0) return EDirection::LEFT;
    if (Column(index) == BoardSize::columns - 1) return EDirection::RIGHT;
    return EDirection::NONE;
}

bool IsEdgeIndex(int index) { return IsCell(index) && GetEdgePosition(index) != EDirection::NONE; }

bool IsApexIndex(int index) {
    return index == 0 || index == BoardSize::columns - 1 || index == BoardSize::cells - BoardSize::columns ||
           index == BoardSize::cells - 1;
}

// Neighbours

Indice GetCross4IndiceIncludingPlant(int index) {
    // The list has four entries for any index, so callers can rely on the position of each side.
    // From a place outside, the sides that do not lead inward are -1.
    Indice result;
    for (int direction : {EDirection::TOP, EDirection::LEFT, EDirection::RIGHT, EDirection::BOTTOM})
        result.push_back(GetIndexByDirectionIncludingPlant(index, direction));
    return result;
}

// The straight sides come first, then the diagonals. Without plants, IsCell drops the places
// outside, whose indices start at 1000.
Indice GetAdjacentIndice(int index, bool includesPlants, Indice result) {
    for (int side : GetCross4IndiceIncludingPlant(index))
        if (includesPlants || IsCell(side)) result.push_back(side);
    return GetDiagonalCross4Indice(index, std::move(result));
}

Indice GetCross4Indice(int index, Indice result, const Indice& excluded, bool includesItself) {
    if (includesItself) AddCell(index, result, excluded);
    for (int direction = EDirection::TOP; direction <= EDirection::LEFT; direction += 2)
        if (int next = GetIndexByDirection(index, direction); next >= 0) AddCell(next, result, excluded);
    return result;
}

Indice GetDiagonalCross4Indice(int index, Indice result) {
    for (int direction = EDirection::TOP_RIGHT; direction <= EDirection::TOP_LEFT; direction += 2)
        if (int next = GetIndexByDirection(index, direction); next >= 0) AddCell(next, result, {});
    return result;
}

// Only lhs is added; rhs is the cell it is compared with. This keeps out an index that was reached
// by adding or subtracting and slipped into another row.
void AddIndexProvidedSameRow(int lhs, int rhs, Indice& result) {
    if (Row(lhs) == Row(rhs)) AddCell(lhs, result, {});
}

// Cells come in order from the nearest to the edge of the board, where the step returns -1 and
// ends the loop.
Indice GetIndiceByDirectionFrom(int index, int direction4, bool includesSelf) {
    Indice result;
    if (includesSelf) result.push_back(index);
    int direction = EDirection4Util::ConvertEDirection4ToEDirection(direction4);
    while ((index = GetIndexByDirection(index, direction)) >= 0) result.push_back(index);
    return result;
}

// The division is done in whole numbers before the conversion, so x is a full row and not a
// fraction.
Vector2 IndexTo2DIndex(int index, int columns) { return {float(index / columns), float(index % columns)}; }

// Ranges of blasts

Indice GetHorizontalBlockIndice(int index, int count, bool includesItself, Indice result, const Indice& excluded) {
    // Only the cells of this row are visited, so the range is cut off at the edges and cannot
    // wrap. A count of 4 in column 1 reaches columns 0 to 3; an odd count is rounded down, 3
    // acting like 2.
    const int first = index - Column(index);
    for (int cell = first; cell < first + BoardSize::columns; ++cell)
        if ((cell != index || includesItself) && (count < 1 || std::abs(cell - index) <= count / 2))
            AddCell(cell, result, excluded);
    return result;
}

Indice GetVerticalBlockIndice(int index, int count, bool includesItself, Indice result, const Indice& excluded) {
    for (int row = 0; row < BoardSize::rows; ++row)
        if ((row != Row(index) || includesItself) && (count < 1 || std::abs(row - Row(index)) <= count / 2))
            AddCell(Column(index) + row * BoardSize::columns, result, excluded);
    return result;
}

// The source itself is in range, whatever the count.
bool IsOnHorizontalRange(int source, int target, int count) {
    return IsSameRow(source, target) && (count < 1 || std::abs(target - source) <= count / 2);
}

bool IsOnVerticalRange(int source, int target, int count) {
    return IsCell(source) && IsCell(target) && Column(source) == Column(target) &&
           (count < 1 || std::abs(Row(target) - Row(source)) <= count / 2);
}

// The source lies on both lines, but AddCell keeps it once, at its place in the column.
Indice GetCrossAllIndice(int index, Indice result, const Indice& excluded) {
    result = GetVerticalBlockIndice(index, -1, true, std::move(result), excluded);
    return GetHorizontalBlockIndice(index, -1, true, std::move(result), excluded);
}

Indice GetCrossIndice(int index, bool includesItself, int farthest) {
    Indice result;
    if (includesItself) result.push_back(index);
    // The farthest is a reach in cells to each side, while a count is a full width, hence the
    // doubling. A reach of 0 has to return before the lines are collected, as a count of 0 would
    // mean the whole row and column.
    int count = farthest == -1 ? -1 : farthest * 2;
    if (farthest == 0) return result;
    result = GetHorizontalBlockIndice(index, count, false, std::move(result));
    return GetVerticalBlockIndice(index, count, false, std::move(result));
}

Indice GetCircleIndice(int index, Indice result, const Indice& excluded, bool includesItself) {
    return GetRoundIndice(CIRCLE, index, std::move(result), excluded, includesItself);
}
Indice GetCircleBlockIndiceLv2(int index, Indice result, const Indice& excluded, bool includesItself) {
    return GetRoundIndice(CIRCLE_LV2, index, std::move(result), excluded, includesItself);
}
Indice GetHyperCircleBlockIndice(int index, Indice result, const Indice& excluded, bool includesItself) {
    return GetRoundIndice(HYPER_CIRCLE, index, std::move(result), excluded, includesItself);
}
Indice GetSuperCircleBlockIndice(int index, Indice result, const Indice& excluded, bool includesItself) {
    return GetRoundIndice(SUPER_CIRCLE, index, std::move(result), excluded, includesItself);
}
// These tests hold for the source itself too, which the matching lists leave out unless asked.
bool IsOnCircleRange(int source, int target) { return IsOnRound(CIRCLE, source, target); }
bool IsOnHyperCircleRange(int source, int target) { return IsOnRound(HYPER_CIRCLE, source, target); }
bool IsOnSuperCircleRange(int source, int target) { return IsOnRound(SUPER_CIRCLE, source, target); }

// Distances

int GetCrossDistance(int source, int target) {
    // The shapes lie inside one another, so the smallest that holds the target has to be tried
    // first. Along a row, 1 cell away gives 0, 2 cells give 1, 3 give 2, 4 give 3 and anything
    // farther 4.
    if (source == target || IsOnCross4Index(source, target)) return 0;
    if (IsOnCircleRange(source, target)) return 1;
    if (IsOnHyperCircleRange(source, target)) return 2;
    return IsOnSuperCircleRange(source, target) ? 3 : 4;
}

int GetRectDistance(int source, int target) {
    if (source == target) return 0;
    // The larger of the two differences counts, so diagonal neighbours have distance 0 like
    // straight ones. Three rows and one column apart gives 3 - 1 = 2.
    return std::max(std::abs(Row(source) - Row(target)), std::abs(Column(source) - Column(target))) - 1;
}

float GetLTRemovalDistance(int source, int target) { return GetRectDistance(source, target) == 0 ? 0.1f : 0.15f; }

float GetDistanceBetween(int source, int target) {
    return (Coordinate::ToBlockPosition(target) - Coordinate::ToBlockPosition(source)).Length();
}

float GetDistanceBetween(Vector3 source, Vector3 target) { return (target - source).Length(); }

float GetAngleBetween(int source, int target) {
    Vector2 way = Coordinate::ToBlockPosition(target) - Coordinate::ToBlockPosition(source);
    // Equal positions have no direction and count as 0 degrees. The lower half comes out of atan2
    // as negative and is moved up by a full turn: -90 becomes 270.
    float degrees = way == Vector2() ? 0 : ToDegrees(std::atan2(way.y, way.x));
    return degrees < 0 ? degrees + 360 : degrees;
}

// Lists

Indice GetIndiceList(int from, int to) {
    Indice result;
    for (int i = from; i < to; ++i) result.push_back(i);
    return result;
}

// The list must not be empty, since the drawn item is read without a check. The others keep their
// order.
int RemoveRandomItem(Indice& list) {
    auto item = list.begin() + Random::Int(0, int(list.size()));
    int value = *item;
    list.erase(item);
    return value;
}

// Excluded items that were drawn are set aside so they cannot be drawn again, then put back at the
// end. The list loses only the returned item, but its order may change: from 1, 2, 3 without 1,
// drawing 1 and then 3 leaves 2, 1.
int RemoveRandomItemWithExclude(Indice& list, const Indice& excluded) {
    Indice aside;
    int found = -1;
    while (found == -1 && !list.empty()) {
        int item = RemoveRandomItem(list);
        if (Holds(excluded, item)) aside.push_back(item);
        else found = item;
    }
    list.insert(list.end(), aside.begin(), aside.end());
    return found;
}

int GetDuplicateItemCount(const Indice& list, int value) { return int(std::count(list.begin(), list.end(), value)); }

}  // namespace IndexUtil
