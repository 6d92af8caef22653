#pragma once

#include <vector>

#include "engine/Math.h"

// Cells of the board by their index: column + row × columns, from the upper left; -1 is no cell.
//
// Blocks also enter from places just outside the board: side × 1000 + the cell beside it (1 top, 2 right,
// 3 bottom, 4 left).
//
// What collects cells adds them to the result it is given and returns it; it never adds a cell twice, nor one
// that is excluded:
//
//   cells = IndexUtil::GetCircleIndice(index, std::move(cells), excluded);
namespace IndexUtil {

using Indice = std::vector<int>;

inline constexpr int PLANT_INDEX_DELTA = 1000;
enum EBlockPlantSide : int { SIDE_NONE = -1, SIDE_TOP = 1, SIDE_RIGHT, SIDE_BOTTOM, SIDE_LEFT };

bool IsCell(int index);
int GetIndexByDirection(int index, int direction);                // -1 off the board
int GetIndexByDirectionIncludingPlant(int index, int direction);  // also to and from the places outside
int GetPlantIndexByDirection(int cradle, int direction);          // what feeds a cell for a flow in this direction
int GetSideIndex(int index, int direction, int distance);
int GetIndexByOffset(int index, int rows, int columns);  // so far below and to the right; -1 off the board

bool IsSameRow(int lhs, int rhs);
bool IsCrossAdjacentIndex(int lhs, int rhs);
bool IsOnCross4Index(int source, int target);
int GetEdgePosition(int index);  // the direction in which the board ends
bool IsEdgeIndex(int index);
bool IsApexIndex(int index);  // a corner

Indice GetAdjacentIndice(int index, bool includesPlants = false, Indice result = {});
Indice GetCross4Indice(int index, Indice result = {}, const Indice& excluded = {}, bool includesItself = false);
Indice GetCross4IndiceIncludingPlant(int index);  // up, left, right, down
Indice GetDiagonalCross4Indice(int index, Indice result = {});
void AddIndexProvidedSameRow(int lhs, int rhs, Indice& result);
Indice GetIndiceByDirectionFrom(int index, int direction4, bool includesSelf);
Vector2 IndexTo2DIndex(int index, int columns);  // row, column

// Ranges of blasts. A count is a width: half of it to each side, the whole line below 1.
Indice GetHorizontalBlockIndice(int index, int count, bool includesItself, Indice result = {},
                                const Indice& excluded = {});
Indice GetVerticalBlockIndice(int index, int count, bool includesItself, Indice result = {},
                              const Indice& excluded = {});
bool IsOnHorizontalRange(int source, int target, int count);
bool IsOnVerticalRange(int source, int target, int count);
Indice GetCrossAllIndice(int index, Indice result = {}, const Indice& excluded = {});
Indice GetCrossIndice(int index, bool includesItself, int farthest = -1);
Indice GetCircleIndice(int index, Indice result = {}, const Indice& excluded = {}, bool includesItself = false);
Indice GetCircleBlockIndiceLv2(int index, Indice result = {}, const Indice& excluded = {}, bool includesItself = false);
Indice GetHyperCircleBlockIndice(int index, Indice result = {}, const Indice& excluded = {},
                                 bool includesItself = false);
Indice GetSuperCircleBlockIndice(int index, Indice result = {}, const Indice& excluded = {},
                                 bool includesItself = false);
bool IsOnCircleRange(int source, int target);
bool IsOnHyperCircleRange(int source, int target);
bool IsOnSuperCircleRange(int source, int target);

int GetCrossDistance(int source, int target);        // the ring of blasts that reaches it, 0 to 4
int GetRectDistance(int source, int target);         // cells between them
float GetLTRemovalDistance(int source, int target);  // delay in seconds of a blast's cell
float GetDistanceBetween(int source, int target);
float GetDistanceBetween(Vector3 source, Vector3 target);
float GetAngleBetween(int source, int target);  // degrees from the right, counter-clockwise

Indice GetIndiceList(int from, int to);  // from ≤ i < to
int RemoveRandomItem(Indice& list);
int RemoveRandomItemWithExclude(Indice& list, const Indice& excluded);  // -1 when all are excluded
int GetDuplicateItemCount(const Indice& list, int value);

}  // namespace IndexUtil
