/*
 * Keeps the level of the ice on a cell and starts the matching effect whenever it loses one.
 * GetAttacked thins the ice and redraws it; Remove hides the tile at once and leaves the rest to
 * the effect.
 */
#include "puzzle/obstacles/ice/IceTile.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/board/BoardEffector.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/stage/StageData.h"
#include "puzzle/stage/StageSheets.h"

COMPONENT(IceTile);
static const bool loadsIce = StageSheets::Add("ice", [](const StageData& stage) { return stage.HasIceTile(); });

static void ShowBreaking(int cell, int oldType, int newType) {
    // Without an effector the ice still changes, just without a show.
    if (const Ref<BoardEffector> effector = LayerManager::it().BoardLayer()->Effector())
        effector->DisplayIceExplosion(cell, oldType, newType);
}

void IceTile::InitData(int cell, int type) {
    BoardTile::InitData(cell, type);
    // Remove hid the renderer, so a tile that is used again has to show it.
    _renderer->SetVisible(true);
}

void IceTile::GetAttacked() {
    const int oldType = _type;
    _type = EBoardTileTypeUtil::GetNextTypeByAttack(oldType);
    // The effect needs both levels, hence the old type is kept before _type changes.
    ShowBreaking(_index, oldType, _type);
    Draw();
}

void IceTile::Remove() {
    _renderer->SetVisible(false);
    ShowBreaking(_index, _type, -1);
    StartRoutine(Co_Remove());
}

// Its effect lasts as long.
Routine IceTile::Co_Remove() {
    co_await Seconds(2);
    InGameObjectPoolManager::it().PushBoardTile(this);
}
