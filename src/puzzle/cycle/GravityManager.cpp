/*
 * Holds the gravity of each cell and derives two tables from it: the sources that can slide into a
 * cell, and the one that feeds it directly. InitTable fills both, by way of CanSlideTo and
 * FindDirectSource, from the gravity, the sticks and the cells open to blocks at that moment, so a
 * later change shows only after another build. The getters read the tables, and Sort follows them
 * from cell to cell to order removals.
 */
#include "puzzle/cycle/GravityManager.h"

#include <algorithm>
#include <cstdlib>

#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockPlantManager.h"
#include "puzzle/cycle/GravityIndexHelper.h"
#include "puzzle/stage/StageDataManager.h"

static bool TakesBlocks(int cell) { return LayerManager::it().BoardLayer()->IsBlockPlaceablePosition(cell); }

// COUNT is added before the remainder is taken because C++ would give a negative result for a
// negative sum: one step back from direction 0 has to be COUNT - 1, not -1.
static int Turned(int direction, int steps) { return (direction + steps + EDirection::COUNT) % EDirection::COUNT; }

// The tables

void GravityManager::Init() {
    _gravityList = StageDataManager::it().stageData.GravityDatas();
    InitTable();
}

void GravityManager::InitForMapTool() {
    _gravityList = StageDataManager::it().stageData.GravityDatas();
    InitTable(true);
}

void GravityManager::UpdateTable() { InitTable(); }

void GravityManager::InitTable(bool everyNeighbour) {
    _adjacentSlidableIndice.assign(size_t(BoardSize::cells), {});
    _directTable.assign(size_t(BoardSize::cells), -1);
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        std::vector<int>& sources = _adjacentSlidableIndice[size_t(cell)];
        sources = IndexUtil::GetAdjacentIndice(cell, !everyNeighbour);
        // For the map tool this filter is left out, so the list also keeps neighbours from which
        // nothing could slide, and the direct source is chosen among those too.
        if (!everyNeighbour) std::erase_if(sources, [&](int source) { return !CanSlideTo(source, cell); });
        // FindDirectSource reads the list of this cell from the table, so the list has to be
        // finished first.
        _directTable[size_t(cell)] = FindDirectSource(cell);
    }
}

// A straight neighbour wins. Failing that, a plant is taken, but only where there are at least two
// diagonal sources; a single diagonal one gives -1, even if it is a plant.
int GravityManager::FindDirectSource(int cell) const {
    const std::vector<int>& sources = GetAdjacentSlidableIndice(cell);
    for (const int source : sources)
        if (IndexUtil::IsCrossAdjacentIndex(source, cell)) return source;
    if (sources.size() < 2) return -1;
    for (const int source : sources)
        if (BlockPlantManager::it().IsBlockPlantPosition(source)) return source;
    return -1;
}

int GravityManager::GetGravityAt(int index) const {
    if (BlockPlantManager::IsExternalPlantIndex(index)) return BlockPlantManager::it().GetGravityDirectionAt(index);
    // As a size_t a negative index becomes huge, so this one comparison turns away both ends.
    return size_t(index) < _gravityList.size() ? _gravityList[size_t(index)] : -1;
}

void GravityManager::SetGravityAt(int cell, int direction) {
    if (size_t(cell) < _gravityList.size()) _gravityList[size_t(cell)] = direction;
}

bool GravityManager::HasNormalGravityDirection() const {
    return std::ranges::all_of(_gravityList, [](int direction) { return direction == EDirection::BOTTOM; });
}

// The way on

int GravityManager::GetNextIndex(int cell) const { return GetNextIndex(cell, EDirection::BOTTOM); }

int GravityManager::GetNextIndex(int cell, int relativeDirection) const {
    return GravityIndexHelper::GetNextIndex(cell, GetGravityAt(cell), relativeDirection);
}

// Relative directions are written as if gravity were BOTTOM, so their turn away from BOTTOM is
// added to the real gravity. BOTTOM thus gives the gravity itself, and under a gravity of BOTTOM
// each direction stays as it is.
int GravityManager::GetMovingDirection(int gravity, int relativeDirection) {
    return Turned(gravity + relativeDirection, -EDirection::BOTTOM);
}

int GravityManager::GetMovingDirectionByIndex(int from, int to) {
    if (BlockPlantManager::IsExternalPlantIndex(from)) return BlockPlantManager::GetExternalDefaultGravity(from);
    if (BlockPlantManager::IsExternalPlantIndex(to))
        return EDirectionUtil::GetOppositeDirection(BlockPlantManager::GetExternalDefaultGravity(to));

    // Only the difference of the indices is looked at, so the two cells must be neighbours. If a
    // row had 9 columns, 20 to 30 would be 10 apart and mean BOTTOM_RIGHT, while every distance
    // not named here would pass for the other diagonal.
    const int distance = std::abs(from - to);
    const bool isForward = from < to;
    if (distance == 0) return EDirection::NONE;
    if (distance == 1) return isForward ? EDirection::RIGHT : EDirection::LEFT;
    if (distance == BoardSize::columns) return isForward ? EDirection::BOTTOM : EDirection::TOP;
    if (distance == BoardSize::columns + 1) return isForward ? EDirection::BOTTOM_RIGHT : EDirection::TOP_LEFT;
    return isForward ? EDirection::BOTTOM_LEFT : EDirection::TOP_RIGHT;
}

// The way into a cell

bool GravityManager::CanSlideTo(int from, int to) const {
    const StageDataManager& stage = StageDataManager::it();
    if (!TakesBlocks(to) || stage.stageData.obstacleData.HasStickDataAt(from, to)) return false;
    if (BlockPlantManager::IsExternalPlantIndex(from)) return BlockPlantManager::it().CanSlideTo(from, to);
    // A cell closed to blocks can still be a source if a plant stands on it.
    if (!TakesBlocks(from)) return stage.HasBlockPlantDataAt(from) && BlockPlantManager::it().CanSlideTo(from, to);

    // Straight on, a block falls into any gravity; diagonally only where it isn't led back.
    const int gravity = GetGravityAt(from), next = GetGravityAt(to);
    if (IndexUtil::GetIndexByDirection(from, gravity) == to) return true;
    if (EDirectionUtil::IsOpposite(gravity, next)) return false;
    // One step around from the gravity to either side lies a diagonal ahead; cells beside or
    // behind are no target.
    if (IndexUtil::GetIndexByDirection(from, Turned(gravity, 1)) != to &&
        IndexUtil::GetIndexByDirection(from, Turned(gravity, -1)) != to)
        return false;
    // An ordinary cell takes diagonal arrivals only from its own gravity: from BOTTOM into a cell
    // with RIGHT is refused, though the two aren't opposite. End points are matched by their own
    // rule.
    if (EDirectionUtil::IsEndPointDirection(next)) return EDirectionUtil::IsMatchEndPoint(gravity, next, true);
    return gravity == next;
}

// The reference leads into the table, so don't keep it across a rebuild. The shared empty list
// gives cells off the board something to refer to.
const std::vector<int>& GravityManager::GetAdjacentSlidableIndice(int cell) const {
    static const std::vector<int> NONE;
    return size_t(cell) < _adjacentSlidableIndice.size() ? _adjacentSlidableIndice[size_t(cell)] : NONE;
}

const std::vector<int>& GravityManager::GetIndiceSlidableTo(int cell) {
    if (_adjacentSlidableIndice.empty()) InitTable();
    return GetAdjacentSlidableIndice(cell);
}

int GravityManager::GetSlidableIndexDirectly(int cell) const {
    return size_t(cell) < _directTable.size() ? _directTable[size_t(cell)] : -1;
}

// The order of removals

// Two neighbours can each have a reason to go first, so this is no order that std::sort may be given.
void GravityManager::Sort(std::vector<int>& cells) const {
    // An insertion sort by neighbours ends even when IsBefore contradicts itself, since k only
    // goes down. The result may then depend on the order in which the cells came.
    for (size_t i = 1; i < cells.size(); ++i)
        for (size_t k = i; k > 0 && IsBefore(cells[k], cells[k - 1], cells); --k) std::swap(cells[k], cells[k - 1]);
}

bool GravityManager::IsBefore(int lhs, int rhs, const std::vector<int>& cells) const {
    const std::vector<int>& lhsSources = GetAdjacentSlidableIndice(lhs);
    const std::vector<int>& rhsSources = GetAdjacentSlidableIndice(rhs);
    if (lhs == rhs || lhsSources.empty()) return false;
    if (rhsSources.empty()) return true;

    // What waits for another one of them, or for nothing that could fall, goes later.
    const int lhsSource = lhsSources.front(), rhsSource = rhsSources.front();
    // Fewer waits go first. In a column falling down, with three cells removed and a source above
    // that stays, the top one waits for 0, the middle for 1 and the bottom for 2, so they are
    // ordered from the top.
    const int lhsWaits = CountWaitingFor(lhs, cells), rhsWaits = CountWaitingFor(rhs, cells);
    if (lhsWaits != rhsWaits) return lhsWaits < rhsWaits;
    const BlockLayer& blocks = *LayerManager::it().BlockLayer();
    if (blocks.HasUnslidableBlockAt(lhsSource)) return false;
    if (blocks.HasUnslidableBlockAt(rhsSource)) return true;
    if (lhsSource == rhsSource) return IndexUtil::IsCrossAdjacentIndex(lhsSource, lhs);

    // A walk that ends below 0 ran out of direct sources. Such a cell goes after one whose walk
    // ended at a real index; between two of them the longer walk goes first, otherwise the shorter
    // one, and the lower index settles a tie.
    const Walk left = GetNearestCradleDistance(lhs), right = GetNearestCradleDistance(rhs);
    if (left.end < 0 && right.end < 0) return left.steps > right.steps;
    if (left.end < 0 || right.end < 0) return right.end < 0;
    return left.steps != right.steps ? left.steps < right.steps : lhs < rhs;
}

// Follows the first source from cell to cell as long as it is among the removed ones. The size of
// the list bounds the count, so a ring of removed cells ends too.
int GravityManager::CountWaitingFor(int cell, const std::vector<int>& cells) const {
    int count = 0;
    for (; count < int(cells.size()); ++count) {
        const std::vector<int>& sources = GetAdjacentSlidableIndice(cell);
        if (sources.empty() || std::ranges::find(cells, sources.front()) == cells.end()) break;
        cell = sources.front();
    }
    return count;
}

// Steps begin at 0 on the direct source, so a cell fed straight from a cradle is at distance 0.
// The walk also stops at a place that takes no blocks, and at LONGEST_WALK in a ring.
GravityManager::Walk GravityManager::GetNearestCradleDistance(int cell) const {
    Walk walk{0, GetSlidableIndexDirectly(cell)};
    while (TakesBlocks(walk.end) && !BlockPlantManager::it().IsCradleIndex(walk.end) && walk.steps < LONGEST_WALK)
        walk = {walk.steps + 1, GetSlidableIndexDirectly(walk.end)};
    return walk;
}
