/*
 * Floods cells and lets the sea reach what lies beside them. AttackAt makes the splash and starts
 * a seal's removal, and after a short delay Spread turns the floor to sea and calls Reach for the
 * four neighbours. There plain land becomes shoreline, while a seal is attacked in turn, so a
 * flood runs on by itself only through seals. The lists of cells keep steps from being started
 * twice, and last until Clear.
 */
#include "puzzle/obstacles/water/SealSeaController.h"

#include <algorithm>
#include <utility>

#include "core/routines/DelayedCall.h"
#include "engine/drawing/SpriteRenderer.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockLift.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/board/BoardEffector.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/tiles/BoardTileFactory.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/water/SealSeaTile.h"
#include "sound/SoundManager.h"

static BoardLayer& Land() { return *LayerManager::it().BoardLayer(); }

static bool HasSealAt(int cell) { return LayerManager::it().BlockLayer()->GetBlockTypeAt(cell) == EBlockType::SEAL; }

// False when the cell is in the list already.
static bool Note(std::vector<int>& cells, int cell) {
    if (std::ranges::count(cells, cell) > 0) return false;
    cells.push_back(cell);
    return true;
}

// Gives the cell's tile, which is made where the floor had no picture.
static BoardTile& ChangeFloor(int cell, int type) {
    // The tile must exist before it is fetched, since the result is used without a check. The type
    // is then set in the layer and in the tile, to keep both alike.
    Land().AddBoardTileAt(cell);
    Land().SetTypeAt(cell, type);
    BoardTile& tile = *Land().GetBoardTileAt(cell);
    tile.SetType(type);
    return tile;
}

void SealSeaController::Init() {
    _seaTiles.assign(size_t(BoardSize::cells), nullptr);
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        const int type = Land().GetTypeAt(cell);
        if (type == EBoardTileType::SEAL_SHORELINE) SeaTileAt(cell).DrawShoreline();
        if (type != EBoardTileType::SEAL_SEA_START) continue;
        // The tile has to be in the list before the drawing, which looks it up there. Neighbours
        // need no redraw: shapes go by floor types, which are all known, and each sea cell gets
        // its turn in this loop.
        SeaTileAt(cell);
        Land().DrawStaticWay(_seaTiles, cell, type, false);
        Land().GetBoardTileAt(cell)->Renderer()->SetVisible(false);
    }
}

void SealSeaController::Clear() {
    for (const Ref<IStaticWayDrawable>& tile : std::exchange(_seaTiles, {}))
        if (tile) InGameObjectPoolManager::it().BoardTileFactory().PushSealSeaTile(Cast<SealSeaTile>(tile));
    _floodedIndice.clear();
    _lockedSealIndice.clear();
    _removedSealIndice.clear();
}

SealSeaTile& SealSeaController::SeaTileAt(int cell) {
    // This refers to the entry itself, so a new tile is stored for the next call.
    Ref<IStaticWayDrawable>& tile = _seaTiles[size_t(cell)];
    if (!tile)
        tile = InGameObjectPoolManager::it().BoardTileFactory().GetSealSeaTileAt(
            cell, *Land().GetBoardTileAt(cell)->transform);
    return *Cast<SealSeaTile>(tile);
}

void SealSeaController::After(float seconds, std::function<void()> step) {
    DelayedCall::Instance().Call(seconds, WhileThere(*this, std::move(step)));
}

// The flood

void SealSeaController::AttackAt(int cell, float delay) {
    After(delay, [this, cell] { AttackAt(cell); });
}

// Every neighbour that is flooded asks for it, but a cell is flooded only once.
void SealSeaController::AttackAt(int cell) {
    // The cell is noted only after it passed the test, so one that is blocked now can still be
    // flooded later.
    if (!IsAttackableIndex(cell) || !Note(_floodedIndice, cell)) return;
    Land().Effector()->DisplaySeaWaterEffect(cell);
    if (HasSealAt(cell)) RemoveSeal(cell);
    After(DELAY_TIME_TO_CHANGE_TILE, [this, cell] { Spread(cell); });
}

bool SealSeaController::IsAttackableIndex(int cell) {
    if (!Land().IsBlockPlaceablePosition(cell)) return false;
    if (LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(cell)) return false;
    // A block still on its way to the cell can hold back the sea as well.
    return !EBlockTypeUtil::HoldsBackSea(LayerManager::it().BlockLayer()->GetBlockTypeAtOrMovingTo(cell));
}

void SealSeaController::Spread(int cell) {
    ChangeToSeaTile(cell);
    for (const int neighbour : IndexUtil::GetCross4Indice(cell)) Reach(neighbour);
}

// Seals are asked first, as they are flooded on land and shoreline alike. Without a seal only
// plain land changes; shoreline, sea and other floors stay as they are.
void SealSeaController::Reach(int cell) {
    const int floor = Land().GetTypeAt(cell);
    const bool isLand = floor == EBoardTileType::NORMAL, isSand = floor == EBoardTileType::SEAL_SHORELINE;
    if (HasSealAt(cell) && (isLand || isSand)) AttackSealAt(cell);
    else if (isLand) ChangeToShorelineTile(cell);
}

// The sea does not come by a second time for land that was covered, so the cell looks for it. One
// sea cell among the four neighbours is enough.
void SealSeaController::OnLandBared(int cell) {
    const auto isSea = [](int place) { return Land().GetTypeAt(place) == EBoardTileType::SEAL_SEA_START; };
    if (std::ranges::any_of(IndexUtil::GetCross4Indice(cell), isSea)) Reach(cell);
}

// A locked one is flooded when its lock has gone. No removal would reach it any more, for nothing removes seals.
void SealSeaController::AttackSealAt(int cell) {
    if (IsAttackableIndex(cell)) return AttackAt(cell);
    // Noting the cell keeps it to one waiting call, however many neighbours reach it. The lock is
    // looked at again every 0.2 seconds.
    if (Note(_lockedSealIndice, cell))
        After(DELAY_TIME_TO_CHANGE_TILE, [this, cell] {
            // It must be erased before the next try, or Note would refuse the cell and the waiting
            // would end with the lock still on.
            std::erase(_lockedSealIndice, cell);
            if (HasSealAt(cell)) AttackSealAt(cell);
        });
}

void SealSeaController::ChangeToSeaTile(int cell) {
    // The floor type changes before the drawing, so that the redrawn neighbours count this cell as
    // sea.
    ChangeFloor(cell, EBoardTileType::SEAL_SEA_START).Renderer()->SetVisible(false);
    SeaTileAt(cell);
    Land().DrawStaticWay(_seaTiles, cell, EBoardTileType::SEAL_SEA_START, true);
    SoundManager::Instance().PlaySFX("Block_Seal_Tile");
}

// The tile shows the sand when the effect has laid it, unless the sea was quicker.
void SealSeaController::ChangeToShorelineTile(int cell) {
    const Ref tile(&ChangeFloor(cell, EBoardTileType::SEAL_SHORELINE));
    Land().Effector()->DisplaySeaShorlineEffect(cell);
    // A cell hit 0.1 seconds after this starts is sea at 0.3, so at 0.4 the type no longer fits
    // and no sand is drawn.
    After(WETTING_TIME, [tile] {
        if (tile && tile->Type() == EBoardTileType::SEAL_SHORELINE) tile->Draw();
    });
}

// Seals. The goal counts at once; its panel follows when the seal is removed.

void SealSeaController::RemoveSeal(int cell) {
    // A second call for the cell ends here, so the goal is not counted twice.
    if (!Note(_removedSealIndice, cell)) return;
    MissionManager::it().UpdateLazyMissionData(EBlockType::SEAL);
    After(DELAY_TIME_TO_REMOVE_SEAL, [this, cell] { Dive(cell); });
}

void SealSeaController::Dive(int cell) {
    // Half a second has passed since the splash, and the seal may have gone meanwhile.
    if (!HasSealAt(cell)) return;
    Block& seal = *LayerManager::it().BlockLayer()->GetBlockAt(cell);
    LiftToEffectLayer(seal);
    seal.Animate(EBlockAnimationType::DIVE);
    SoundManager::Instance().PlaySFX("Block_Seal_Remove");
    // Counted from the splash, the sea shows at 0.2 seconds, the dive starts at 0.5 and the
    // removal follows at 1.5.
    After(DIVE_TIME, [cell] { BlockRemovalManager::it().RemoveAt(cell, EBlockRemovalType::REMOVE_SEAL); });
}
