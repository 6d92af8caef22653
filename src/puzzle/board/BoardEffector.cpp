/*
 * Plays the effects of the floor through the shared EffectPool and owns the ice effector of a
 * stage that needs one. Preload stocks the pool by what the stage holds and creates _iceEffector,
 * which the ice methods test before use, so they do nothing on other stages. Clear stops the
 * routine of the shine and drops the effector. The overloads for edges all end in the one that
 * places a single side.
 */
#include "puzzle/board/BoardEffector.h"

#include <algorithm>

#include "data/PermanentEventExtension.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/ice/IceEffector.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/events/InGameEventManager.h"

COMPONENT(BoardEffector);

namespace {

struct Side {
    int direction;
    Vector2 offset;  // from the centre of the cell
    bool isUpright;
};
// Each side lies half a cell from the centre, with y growing upwards. LEFT and RIGHT are upright,
// so their picture is turned.
constexpr Side SIDES[] = {
    {EDirection::TOP, {0, GameConfig::BLOCK_HALF_HEIGHT}, false},
    {EDirection::RIGHT, {GameConfig::BLOCK_HALF_WIDTH, 0}, true},
    {EDirection::BOTTOM, {0, -GameConfig::BLOCK_HALF_HEIGHT}, false},
    {EDirection::LEFT, {-GameConfig::BLOCK_HALF_WIDTH, 0}, true},
};

}  // namespace

BoardEffector::BoardEffector() = default;
BoardEffector::~BoardEffector() = default;

void BoardEffector::Describe(Fields& field) { FIELDS(field, _container); }

void BoardEffector::Preload() {
    const StageData& stage = StageDataManager::it().stageData;
    const Ref<BoardLayer> board = LayerManager::it().BoardLayer();
    EffectPool& pool = EffectPool::it();
    pool.Preload(EInGameEffect::BOARD_TILE_EXPLOSION, 20);
    pool.Preload(EInGameEffect::BOARD_TILE_EDGE, 30);
    if (board->HasTile(EBoardTileType::SEAL_SEA_START)) {
        pool.Preload(EInGameEffect::BOARD_SEA_SPREAD, 10);
        pool.Preload(EInGameEffect::BOARD_SEA_SHORELINE, 10);
    }
    // Ice that is a goal counts even when no ice tile lies on the board yet.
    if (MissionManager::it().IsMissionTile(EBoardTileType::ICE_LV_1) || board->HasIceTile()) {
        _iceEffector = std::make_unique<IceEffector>();
        _iceEffector->Init(*_container);
        DisplayIceIdleEffect();
    }
    if (MissionManager::it().IsMissionTile(EBoardTileType::BREAD_LV_1))
        pool.Preload(EInGameEffect::BREAD_BOARD_TILE_EFFECT, 10);
    if (InGameEventManager::it().IsRunningEvent(PermanentEventExtension::TACO_RACING) ||
        stage.HasBlockByType(EBlockType::TRAM))
        pool.Preload(EInGameEffect::BOARD_TILE_EDGE_V2, 20);
    if (InGameEventManager::it().IsRunningEvent(PermanentEventExtension::QUILLON_EVENT))
        pool.Preload(EInGameEffect::QUILLON_BLOCK_EXPLOSION, 3);
}

void BoardEffector::Clear() {
    // The shine routine uses _iceEffector, so it stops before the effector goes.
    StopAllRoutines();
    if (_iceEffector) _iceEffector->Clear();
    _iceEffector.reset();
}

// Cells in a blast

void BoardEffector::DisplayTileExplosionEffect(int cell, Transform* parent) {
    // A cell that can't hold a block doesn't light up, so a blast may pass its cells unfiltered.
    if (!LayerManager::it().BoardLayer()->IsBlockPlaceablePosition(cell)) return;
    EffectPool::it().Play(EInGameEffect::BOARD_TILE_EXPLOSION, parent ? *parent : *_container,
                          Coordinate::ToBlockPosition(cell), "FX1_blocktile1");
}

// An upright side is turned by 90 degrees. A level one passes EffectPool::UPRIGHT, which despite
// its name means no rotation. Any look but 0 takes the second picture.
void BoardEffector::DisplayTileEdgeEffect(int look, Vector2 place, bool isUpright) {
    EffectPool::it().Play(look == 0 ? EInGameEffect::BOARD_TILE_EDGE : EInGameEffect::BOARD_TILE_EDGE_V2, *_container,
                          place, look == 0 ? "FX1_blocktile2" : "FX1_blocktile3", isUpright ? 90 : EffectPool::UPRIGHT);
}

void BoardEffector::DisplayTileEdgeEffect(int cell, int look) {
    for (const Side& side : SIDES)
        DisplayTileEdgeEffect(look, Coordinate::ToBlockPosition(cell) + side.offset, side.isUpright);
}

// Only the outline is drawn: a side is left out when the cell beyond it is in the list too. Two
// cells side by side have eight sides; the left one skips its RIGHT, the right one its LEFT, and
// six remain. The list is searched for each side, which suits the few cells of a blast.
void BoardEffector::DisplayTileEdgeEffect(const std::vector<int>& cells, int look) {
    for (const int cell : cells)
        for (const Side& side : SIDES) {
            const int neighbour = IndexUtil::GetIndexByDirection(cell, side.direction);
            if (std::ranges::find(cells, neighbour) != cells.end()) continue;
            DisplayTileEdgeEffect(look, Coordinate::ToBlockPosition(cell) + side.offset, side.isUpright);
        }
}

// Ice

void BoardEffector::DisplayIceExplosion(int cell, int oldType, int newType) {
    if (_iceEffector) _iceEffector->Display(cell, oldType, newType);
}

void BoardEffector::DisplayIceIdleEffect() { StartRoutine(Co_DisplayIceIdle()); }

// The wait comes first, so the first shine runs TIME_FOR_IDLE seconds after the start. The board
// and the ice are looked up anew after each wait, because either may have gone meanwhile. Once no
// ice is left the routine ends for good, and ice that appears later shines only if
// DisplayIceIdleEffect is called again.
Routine BoardEffector::Co_DisplayIceIdle() {
    for (;;) {
        co_await Seconds(TIME_FOR_IDLE);
        const Ref<BoardLayer> board = LayerManager::it().BoardLayer();
        if (!board || !board->HasIceTile() || !_iceEffector) co_return;
        _iceEffector->DisplayIdleFlowEffect();
    }
}

// The sea and bread

void BoardEffector::DisplaySeaWaterEffect(int cell) {
    EffectPool::it().Play(EInGameEffect::BOARD_SEA_SPREAD, *LayerManager::it().EffectLayer()->transform,
                          Coordinate::ToBlockPosition(cell), "FX1_seafx1");
}

void BoardEffector::DisplaySeaShorlineEffect(int cell) {
    EffectPool::it().Play(EInGameEffect::BOARD_SEA_SHORELINE, *_container, Coordinate::ToBlockPosition(cell),
                          "FX1_tile_wet_open1");
}

// Smoke and explosion share one pooled effect and differ in the state and the parent: the smoke
// hangs on the board layer, the explosion on the effect layer.
void BoardEffector::DisplayBreadTileSmokeEffect(int cell) {
    EffectPool::it().Play(EInGameEffect::BREAD_BOARD_TILE_EFFECT, *LayerManager::it().BoardLayer()->transform,
                          Coordinate::ToBlockPosition(cell), "FX1_BreadTileEffect_create1");
}

void BoardEffector::DisplayBreadTileExplosionEffect(int cell) {
    EffectPool::it().Play(EInGameEffect::BREAD_BOARD_TILE_EFFECT, *LayerManager::it().EffectLayer()->transform,
                          Coordinate::ToBlockPosition(cell), "FX1_BreadTileEffect_explode1");
}
