/*
 * Keeps the floor type of each cell together with a precomputed answer to whether it holds blocks,
 * and passes the hits of a block removal on to the floors. SetTypeAt writes both lists, so they
 * stay in step; where the answer depends on something floating, IsCarried works it out at the time
 * of asking. A removal first goes to the sea and the paint, and then to the tiles, either at once
 * or after a delay for each cell.
 */
#include "puzzle/board/tiles/BoardTileController.h"

#include <algorithm>

#include "core/routines/DelayedCall.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/paint/PaintTileController.h"
#include "puzzle/obstacles/water/FloatingObject.h"
#include "puzzle/obstacles/water/FloatingObjectController.h"
#include "puzzle/obstacles/water/SealSeaController.h"
#include "puzzle/stage/StageDataManager.h"

void BoardTileController::Init() {
    const StageData& stage = StageDataManager::it().stageData;
    Clear();
    for (int cell = 0; cell < BoardSize::cells; ++cell) SetTypeAt(cell, stage.GetBoardDataAt(cell));
    const bool isRaining = stage.weatherData.IsRainingFromFirst();
    // Gullies come after the loop over the cells, because their filled type replaces the one that
    // the stage data gave. When it rains from the start, startWithWater no longer matters.
    for (const GullyData& gully : stage.GullyDataList())
        if (gully.startWithWater || isRaining)
            for (const int cell : gully.indice) SetTypeAt(cell, EBoardTileType::WATER_GULLY_START);
}

// With both lists empty, each cell reads as NOT_EXIST and no cell takes a block until SetTypeAt is
// called again.
void BoardTileController::Clear() {
    _boardTileTypes.clear();
    _holds.clear();
}

void BoardTileController::SetTypeAt(int cell, int type) {
    if (cell < 0 || cell >= BoardSize::cells) return;
    // Only the first call after Clear makes the lists grow; later the size is right already and
    // resize changes nothing. Cells not yet set count as missing floor.
    _boardTileTypes.resize(size_t(BoardSize::cells), EBoardTileType::NOT_EXIST);
    _holds.resize(size_t(BoardSize::cells), EHolds::NO);
    _boardTileTypes[size_t(cell)] = type;
    _holds[size_t(cell)] = HoldsOf(type);
}

bool BoardTileController::HasTile(int type) const {
    return std::ranges::find(_boardTileTypes, type) != _boardTileTypes.end();
}
bool BoardTileController::HasIceTile() const {
    return std::ranges::any_of(_boardTileTypes, EBoardTileTypeUtil::IsIceTile);
}

BoardTileController::EHolds BoardTileController::HoldsOf(int type) {
    // Water is tested before the gullies below, so a filled gully can hold what floats even if its
    // type should also count as a gully.
    if (EBoardTileTypeUtil::IsWaterway(type) || EBoardTileTypeUtil::IsWaterGully(type)) return EHolds::WHAT_FLOATS;
    const bool isOpen = type == EBoardTileType::NOT_EXIST || EBoardTileTypeUtil::IsGully(type) ||
                        EBoardTileTypeUtil::IsTramIntersectionTile(type);
    return isOpen ? EHolds::NO : EHolds::YES;
}

// Asked only for floors marked WHAT_FLOATS. Without a controller the cell counts as carried.
// Otherwise something must float there, and on a waterway that depends on rain it must also be a
// floating object that has not sunk.
bool BoardTileController::IsCarried(int cell) const {
    const FloatingObjectController* floating = LayerManager::it().BoardLayer()->FloatingController();
    if (!floating) return true;
    if (floating->IsEmptyAt(cell)) return false;
    if (!EBoardTileTypeUtil::IsWaterway(GetTypeAt(cell))) return true;
    const WaterwayData* waterway = StageDataManager::it().stageData.GetWaterwayData(cell);
    if (!waterway || !waterway->isDependentOnRain) return true;
    const Ref<FloatingObject> leaf = floating->GetFloatingObjectAt(cell);
    return leaf && !leaf->Sinked();
}

int BoardTileController::GetBlockPlaceableTileCount() const {
    return StageDataManager::it().GetBlockPlaceableIndiceCount();
}

// Blasts and their like hit each cell when they reach it; a rainbow takes all at once.
static bool HitsOneByOne(const BlockRemovalInfo& info) { return info.IsSpecialMatch() && !info.IsRainbowBlock(); }

void BoardTileController::RemoveTiles(const BlockRemovalInfo& info) {
    if (info.IsCreatingSpecialBlock()) RemoveTile(info.srcIndex);
    // The shoreline is checked before the listed tiles are hit, as it depends on the floor types
    // and blocks that are there now.
    CheckShoreline(info);
    if (PaintTileController* paint = LayerManager::it().BoardLayer()->PaintController()) paint->Attack(info);

    const std::vector<int> cells = info.indice;  // a hit may change the removal
    if (!HitsOneByOne(info)) {
        for (const int cell : cells) RemoveTile(cell);
        return;
    }
    for (const int cell : cells) {
        // The lock is tested now and not when the delayed call fires; an obstacle that goes in the
        // meantime would otherwise no longer shield the floor beneath it from this same removal.
        if (LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(cell)) continue;
        // The call keeps only the cell number and looks the board up again, since the board may be
        // gone when the delay has passed.
        DelayedCall::Instance().Call(info.GetDelayTimeAt(cell), [cell] {
            if (const Ref<BoardLayer> board = LayerManager::it().BoardLayer()) board->RemoveTile(cell);
        });
    }
}

// The sea comes in where blocks were removed that can stand in it.
void BoardTileController::CheckShoreline(const BlockRemovalInfo& info) const {
    SealSeaController* sea = LayerManager::it().BoardLayer()->SealSeaController();
    if (!sea) return;
    const bool oneByOne = HitsOneByOne(info);
    for (const int cell : info.indice) {
        if (GetTypeAt(cell) != EBoardTileType::SEAL_SHORELINE) continue;
        if (!EBlockTypeUtil::CanChangeToSeaTile(LayerManager::it().BlockLayer()->GetBlockTypeAtOrMovingTo(cell)))
            continue;
        sea->AttackAt(cell, oneByOne ? info.GetDelayTimeAt(cell) : 0);
    }
    // The cell where a special block arises is hit without a delay and without asking for its
    // block type.
    if (info.IsCreatingSpecialBlock() && GetTypeAt(info.srcIndex) == EBoardTileType::SEAL_SHORELINE)
        sea->AttackAt(info.srcIndex);
}

// An empty cell passes the first test, so a floor without a block can be hit. A block whose type
// does not let hits through, or a locking obstacle, ends it here.
void BoardTileController::RemoveTile(int cell) {
    const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAt(cell);
    if (block && !EBlockTypeUtil::IsAttackableBoardTile(block->Type())) return;
    if (LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(cell)) return;
    LayerManager::it().BoardLayer()->RemoveAt(cell);
}
