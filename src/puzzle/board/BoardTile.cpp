/*
 * Turns a cell's type number into a sprite and hands the tile back to its pool once it is removed
 * or has landed on the goal panel. _type drives it all: InitData sets it, GetAttacked lowers it
 * and redraws, and OnArrivedAtUI derives the goal from it. It must therefore stay valid until the
 * tile goes back.
 */
#include "puzzle/board/BoardTile.h"

#include "core/GameConfig.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/tiles/BoardTilePainter.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/goals/MissionItem.h"
#include "puzzle/stage/MissionData.h"
#include "stage/tube/EveryoneTubeManager.h"

COMPONENT(BoardTile);

void BoardTile::Describe(Fields& field) { FIELDS(field, _renderer); }

void BoardTile::InitData(int cell, int type) {
    _index = cell;
    _type = type;
}

void BoardTile::Clear() {
    _type = -1;
    if (_renderer) _renderer->SetVisible(false);
    gameObject->SetActive(false);
}

void BoardTile::Draw() {
    if (!_renderer) return;
    const bool isWay = EBoardTileTypeUtil::IsWaterway(_type) || EBoardTileTypeUtil::IsGully(_type);
    // Tested before the way branch, so filled gullies (41 to 46) get no sprite in the map editor
    // either.
    if (EBoardTileTypeUtil::IsWaterGully(_type)) {
        _renderer->sprite = nullptr;
    } else if (_type == EBoardTileType::SEAL_SHORELINE && EveryoneTubeManager::it().IsPlaying()) {
        _renderer->sprite = BoardTilePainter::GetSprite("60_1");
    } else if (!isWay || GameConfig::INGAME_MAP_EDITOR) {  // in play, water and gullies have painters of their own
        BoardTilePainter::SetSprite(*this);
    }
    // A waterway or gully in play takes none of the branches above and keeps the sprite it had;
    // visibility follows from that.
    _renderer->SetVisible(bool(_renderer->sprite));
}

// Ice 13 becomes 12. There is no lower bound: 11 would become 10, which is no ice, so the last
// level goes through Remove.
void BoardTile::GetAttacked() {
    _type = EBoardTileTypeUtil::GetNextTypeByAttack(_type);
    Draw();
}

void BoardTile::Remove() { InGameObjectPoolManager::it().PushBoardTile(this); }

void BoardTile::OnArrivedAtUI() {
    if (const Ref<InGameMissionUI> panel = LayerManager::it().InGameMissionUI()) {
        // Bread of level 1 gives the delta plus 101, the same number that ConvertMissionId returns
        // for it.
        const int goal = MissionData::TYPE_BOARD_TILE_DELTA + _type;
        panel->SetFlyingBlockCount(panel->FlyingBlockCount() - 1);
        if (const auto item = MissionItem::Of(goal)) item->Land();
        panel->DisplayBlockSettleEffect(goal);
    }
    // Comes last because it pools the tile, and _type is needed above. Without a panel the tile is
    // pooled all the same.
    OnSettledOnMissionUI();
}

void BoardTile::OnSettledOnMissionUI() { InGameObjectPoolManager::it().PushBoardTile(this); }

void BoardTile::AdjustBlockZPosition() {
    const Ref<InGameMissionUI> panel = LayerManager::it().InGameMissionUI();
    if (!panel) return;
    Vector3 place = transform->LocalPosition();
    // Subtracts from the current z, so a second call during one flight would shift the tile again.
    place.z -= float(panel->FlyingBlockCount());
    transform->SetLocalPosition(place);
}
