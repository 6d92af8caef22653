/*
 * Knows which cells are painted and decides where paint spreads. Attack chooses a way of spreading
 * by the kind of removal, and a bursting bucket comes in through DrawByPaintBucket. These ways all
 * lead to DrawAt, which turns away unfit cells and then either calls Paint at once or leaves it to
 * Co_DrawAt, which reserves the cell for the delay. Paint swaps the tile, joins it to its
 * neighbours and updates the goal. Init reads the tiles of the floor, so they must be there before
 * it runs.
 */
#include "puzzle/obstacles/paint/PaintTileController.h"

#include <algorithm>
#include <cstdlib>

#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/tiles/BoardTileFactory.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/paint/PaintTile.h"
#include "puzzle/stage/MissionData.h"
#include "puzzle/stage/StageLists.h"
#include "sound/SoundManager.h"

namespace {

BoardLayer& Floor() { return *LayerManager::it().BoardLayer(); }

bool IsAmong(int cell, const std::vector<int>& cells) { return std::ranges::find(cells, cell) != cells.end(); }

// Ice, bread and the sea have pictures and a life of their own.
bool TakesPaint(int floor) {
    using namespace EBoardTileTypeUtil;
    return IsPaintDrawableType(floor) && !IsIceTile(floor) && !IsBreadTile(floor) && !IsSealSea(floor) &&
           floor != EBoardTileType::SEAL_SHORELINE;
}

// By an obstacle, or by a block that stays in its cell.
bool IsFloorCovered(int cell) {
    // The open bucket is no cover, or else it could not paint the cell in which it still stands as
    // it bursts.
    const int block = LayerManager::it().BlockLayer()->GetBlockTypeAtOrMovingTo(cell);
    return LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(cell) ||
           (block != EBlockType::PAINT_BUCKET_LV_1 && !EBlockTypeUtil::IsSlidableBlock(block));
}

std::vector<int> ReachOf(const BlockRemovalInfo& info) {
    std::vector<int> cells = info.indice;
    cells.insert(cells.end(), info.impactIndice.begin(), info.impactIndice.end());
    return cells;
}

struct Step {
    int rows, columns;
};

Step StepBetween(int from, int to) {
    // With 9 columns, the way from cell 40 to cell 24 is {-2, 2}: from row 4 to row 2, and from
    // column 4 to column 6.
    return {to / BoardSize::columns - from / BoardSize::columns, to % BoardSize::columns - from % BoardSize::columns};
}

// In rings around the source.
std::vector<int> GetSortedIndiceByDistanceFromSrcIndex(const BlockRemovalInfo& info) {
    std::vector<int> cells = ReachOf(info);
    std::ranges::stable_sort(cells, {}, [&info](int cell) {
        const auto [rows, columns] = StepBetween(info.srcIndex, cell);
        // The larger of the two distances makes the rings square: {1, 1} lies in ring 1 just like
        // {0, 1}, and {2, -1} in ring 2. Within a ring the cells keep their order.
        return std::max(std::abs(rows), std::abs(columns));
    });
    return cells;
}

// The steps that lead on, for a cell that lies so far from the source: a fan of three on the row, the column and the
// diagonals of the source, and the two nearest directions in between.
std::vector<Step> GetDirectionsToSpread(Step away) {
    const int down = (away.rows > 0) - (away.rows < 0), right = (away.columns > 0) - (away.columns < 0);
    // The source has no direction away from itself, so paint that lies on it is not carried on.
    if (down == 0 && right == 0) return {};
    if (down == 0) return {{0, right}, {-1, right}, {1, right}};
    if (right == 0) return {{down, 0}, {down, -1}, {down, 1}};

    // A cell at {2, 1} leads on by {1, 0} and {1, 1}. One at {2, 2} lies on the diagonal, passes
    // both tests and gets {1, 0}, {0, 1} and {1, 1}.
    std::vector<Step> steps;
    if (std::abs(away.rows) >= std::abs(away.columns)) steps.push_back({down, 0});
    if (std::abs(away.rows) <= std::abs(away.columns)) steps.push_back({0, right});
    steps.push_back({down, right});
    return steps;
}

}  // namespace

void PaintTileController::Init() {
    Clear();
    _paintTiles.resize(size_t(BoardSize::cells));
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        // A cell without paint keeps an empty entry, so the list can be indexed by cell.
        _paintTiles[size_t(cell)] = Cast<PaintTile>(Floor().GetBoardTileAt(cell));
        if (_paintTiles[size_t(cell)]) Floor().DrawStaticWay(_paintTiles, cell, EBoardTileType::PAINT, false);
    }
    _isInited = true;
}

void PaintTileController::Clear() {
    _paintTiles.clear();
    // This also calls off the paint that is still waiting, as Co_DrawAt paints only if it finds
    // its cell here.
    _reservedToDraw.clear();
    _isInited = false;
}

bool PaintTileController::HasPaintAt(int cell) const {
    // A reserved cell counts as painted, so it isn't reserved twice, and a match can already carry
    // its paint on.
    return Floor().GetTypeAt(cell) == EBoardTileType::PAINT || IsAmong(cell, _reservedToDraw);
}

bool PaintTileController::HasPaintAt(const std::vector<int>& cells) const {
    return std::ranges::any_of(cells, [this](int cell) { return HasPaintAt(cell); });
}

// Where it spreads

void PaintTileController::Attack(const BlockRemovalInfo& info) {
    // The order of the tests matters for special matches: one that has paint covers its whole
    // reach, and only one without it goes on to spread the paint that is already there.
    if (info.IsNormalMatch()) DrawByMatch(info);
    else if (info.IsSpecialMatch() && info.hasPaint) DrawPaint(info);
    else if (info.IsSpecialMatch() || info.type == EBlockRemovalType::RC_RECEIVER_ATTACK)
        DrawPaintOnRemovedIndice(info);
    else if (info.IsFairyAttack() && info.hasPaint && !info.indice.empty()) DrawAt(info.indice.front());
}

void PaintTileController::DrawByPaintBucket(int cell) {
    const BlockLayer& blocks = *LayerManager::it().BlockLayer();
    // Other buckets beside this one, open or closed, get no paint under them. The cell itself is
    // tested first, because the bursting block is a bucket as well.
    for (const int splashed : IndexUtil::GetCross4Indice(cell, {}, {}, true))
        if (splashed == cell || !EBlockTypeUtil::IsPaintBucketBlock(blocks.GetBlockTypeAt(splashed))) DrawAt(splashed);
}

void PaintTileController::DrawByMatch(const BlockRemovalInfo& info) {
    std::vector<int> cells = info.impactIndice;
    if (info.IsCreatingSpecialBlock()) cells.push_back(info.srcIndex);
    // One painted cell is enough for the match to paint all the others; without one the floor
    // stays as it is.
    if (!HasPaintAt(cells)) return;
    for (const int cell : cells) DrawAt(cell);
}

void PaintTileController::DrawPaint(const BlockRemovalInfo& info) {
    // The cells of a rainbow block are painted at once, the others each after its own delay.
    for (const int cell : ReachOf(info)) DrawAt(cell, info.IsRainbowBlock() ? 0 : info.GetDelayTimeAt(cell));
}

// The blast picks up paint that lies open, and carries it on to its own cells further out.
void PaintTileController::DrawPaintOnRemovedIndice(const BlockRemovalInfo& info) {
    // Each step leads one ring further out, so the inner rings must come first: by the time a cell
    // is looked at, it is settled whether paint has reached it. With 9 columns, source 40, a row
    // of cells 40 to 44 and open paint on 41, the walk adds 42, then 43, then 44.
    const std::vector<int> cells = GetSortedIndiceByDistanceFromSrcIndex(info);
    std::vector<int> indiceToPaint;
    for (const int cell : cells) {
        // Old paint under a cover stays where it is. A bare cell that the paint has reached passes
        // it on even when covered, though DrawAt then leaves that cell itself unpainted.
        const bool passesPaintOn = HasPaintAt(cell) ? !IsFloorCovered(cell) : IsAmong(cell, indiceToPaint);
        if (!passesPaintOn) continue;
        for (const auto [rows, columns] : GetDirectionsToSpread(StepBetween(info.srcIndex, cell)))
            if (const int next = IndexUtil::GetIndexByOffset(cell, rows, columns); IsAmong(next, cells))
                StageLists::AddOnce(indiceToPaint, next);
    }
    for (const int cell : indiceToPaint) DrawAt(cell, info.GetDelayTimeAt(cell));
}

// One cell

void PaintTileController::DrawAt(int cell, float delay) {
    if (HasPaintAt(cell) || !TakesPaint(Floor().GetTypeAt(cell)) || IsFloorCovered(cell)) return;
    if (delay > 0) Floor().StartRoutine(Co_DrawAt(this, cell, delay));
    else Paint(cell);
}

// Meanwhile the stage may end, and bread or the shore may come first.
Routine PaintTileController::Co_DrawAt(Ref<PaintTileController> self, int cell, float delay) {
    self->_reservedToDraw.push_back(cell);
    co_await Seconds(delay);
    // The erase ends the reservation and also tells whether it still stood; a count of 0 means
    // that Clear has called it off. The controller itself may be gone after the wait, so it is
    // tested first.
    if (self && std::erase(self->_reservedToDraw, cell) > 0 && TakesPaint(Floor().GetTypeAt(cell))) self->Paint(cell);
}

void PaintTileController::Paint(int cell) {
    InGameObjectPoolManager& pools = InGameObjectPoolManager::it();
    if (const Ref<BoardTile> plain = Floor().GetBoardTileAt(cell)) pools.PushBoardTile(plain);
    const Ref<BoardTile> tile =
        pools.BoardTileFactory().GetBoardTileAt(cell, *Floor().transform, EBoardTileType::PAINT);
    Floor().SetBoardTileAt(tile, cell);
    // The entry has to be there before DrawStaticWay, which gets this list to draw from.
    _paintTiles[size_t(cell)] = Cast<PaintTile>(tile);

    Floor().SetTypeAt(cell, EBoardTileType::PAINT);
    Floor().DrawStaticWay(_paintTiles, cell, EBoardTileType::PAINT, true);
    // A cell counts once, since DrawAt turns away those that are painted or reserved.
    MissionManager::it().UpdateMission(MissionData::TYPE_BOARD_TILE_DELTA + EBoardTileType::PAINT);
    SoundManager::Instance().PlaySFX("Paint_1");
}
