/*
 * Takes a slice of bread from the toaster to the floor, through its hits, and on to crumbling or
 * to the mission display. In flight the tile hangs in the effect layer and is not yet in the
 * board; OnFly enters it there or, if the cell no longer takes bread, removes it. The timed steps
 * run as routines, and Clear stops them all.
 */
#include "puzzle/obstacles/toasters/BreadTile.h"

#include <algorithm>

#include "core/SortingLayerName.h"
#include "core/geometry/FlyingPath.h"
#include "engine/Time.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/blocks/effects/BlockParticle.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardEffector.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/toasters/ToasterController.h"
#include "puzzle/stage/StageData.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"

COMPONENT(BreadTile);
// Bread can lie on the floor of a stage without a toaster, so either one asks for the sheet.
static const bool loadsToasters = StageSheets::Add("toasters", [](const StageData& stage) {
    return stage.HasBlockByType(EBlockType::TOASTER) ||
           std::ranges::any_of(stage.BoardDatas(), EBoardTileTypeUtil::IsBreadTile);
});

void BreadTile::Describe(Fields& field) {
    BoardTile::Describe(field);
    FIELDS(field, _animator, _particleTrail);
}

void BreadTile::InitData(int cell, int type) {
    BoardTile::InitData(cell, type);
    // The numbers run opposite ways: BREAD_LV_1 shows the lv2 picture, and the slice fresh from a
    // toaster, BREAD_LV_2, shows lv1.
    _animator->Play(type == EBoardTileType::BREAD_LV_1 ? "FX1_BreadBlockTile_lv2_idle1"
                                                       : "FX1_BreadBlockTile_lv1_idle1");
}

// Undoes what a flight or a hit may leave on a pooled tile: a running tween, a scale below 1, the
// effect sorting layer, a set hit flag.
void BreadTile::Clear() {
    StopAllRoutines();
    Tween::Kill(*transform);
    transform->SetLocalScale(1);
    _renderer->SetSortingLayer(SortingLayerName::DEFAULT);
    _particleTrail->Clear();
    _isGettingAttack = false;
    BoardTile::Clear();
}

void BreadTile::LiftToEffectLayer() {
    transform->SetParent(LayerManager::it().EffectLayer()->transform, Transform::EKeep::LOCAL);
    transform->SetLocalPosition(Vector2(transform->LocalPosition()));
}

// Out of the toaster

void BreadTile::FlyToTargetIndex(int cell, float seconds) { StartRoutine(Co_FlyToTargetIndex(cell, seconds)); }

Routine BreadTile::Co_FlyToTargetIndex(int cell, float seconds) {
    _particleTrail->Play();
    LiftToEffectLayer();
    transform->SetLocalScale(0.4f);
    Tween::Scale(*transform, {1, 1, 1}, 0.3);

    const auto way = GetFlyBezierPoints(transform->LocalPosition(), Coordinate::ToBlockPosition(cell));
    // Waits before the first move, so the landing is at least one frame away and the toaster can
    // register the slice first. With a flight of 0.5 s, a frame of 0.02 s adds 0.04.
    for (float progress = 0; progress < 1;) {
        co_await NextFrame();
        progress += float(Time::delta) / seconds;
        transform->SetLocalPosition(FlyingPath::Bezier3(way[0], way[1], way[2], way[3], progress));
    }
    OnFly(cell);
}

// The first inner point sends the slice upwards and as much as 60 to either side; the second
// brings it down onto the cell from above.
std::array<Vector2, 4> BreadTile::GetFlyBezierPoints(Vector2 source, Vector2 destination) {
    return {source, source + Vector2(float(Random::Int(-60, 60)), 100), destination + Vector2(0, 60), destination};
}

void BreadTile::OnFly(int cell) {
    // Set first, because Remove shows its crumbling effects at this index.
    _index = cell;
    if (ToasterController* toasters = MissionBlockManager::it().ToasterController()) toasters->RemoveFlyingBread(cell);
    BoardLayer& board = *LayerManager::it().BoardLayer();
    if (!EBoardTileTypeUtil::isToasterBreadTarget(board.GetTypeAt(cell))) return Remove();  // paint or sea came first

    // The old floor tile goes back to the pool before its slot is taken. The board keeps types
    // apart from tiles, so both must be written.
    if (const Ref<BoardTile> plain = board.GetBoardTileAt(cell)) InGameObjectPoolManager::it().PushBoardTile(plain);
    board.SetBoardTileAt(this, cell);
    board.SetTypeAt(cell, _type);
    _animator->Play("FX1_BreadBlockTile_lv1_create1");
    board.Effector()->DisplayBreadTileSmokeEffect(cell);
}

// Hits

void BreadTile::GetAttacked() {
    if (!_isGettingAttack) StartRoutine(Co_GetAttacked());
}

Routine BreadTile::Co_GetAttacked() {
    // Hits that come during the delay are dropped, so several in one moment count as one.
    _isGettingAttack = true;
    _animator->Play("FX1_BreadBlockTile_lv2_create1");
    SoundManager::Instance().PlaySFX("Object_Toast_Hit");
    co_await Seconds(GameConfig::DELAY_SLIDING_BLOCK);

    _isGettingAttack = false;
    BoardTile::GetAttacked();
    // The base class handles the hit on the tile; without this line the board could still hold the
    // type from before it.
    LayerManager::it().BoardLayer()->SetTypeAt(_index, _type);
}

void BreadTile::Crumble(std::string_view state) {
    _particleTrail->Clear();
    _animator->Play(state);
    BoardEffector& effector = *LayerManager::it().BoardLayer()->Effector();
    effector.DisplayBreadTileExplosionEffect(_index);
    effector.DisplayBreadTileSmokeEffect(_index);
}

void BreadTile::Remove() { StartRoutine(Co_Remove()); }

Routine BreadTile::Co_Remove() {
    SoundManager::Instance().PlaySFX("Object_Toast_Remove");
    Crumble("FX1_BreadBlockTile_lv3_remove1");
    // Leaves time for the crumbling to show, as the pool takes the tile back right after.
    co_await Seconds(REMOVAL_TIME);
    InGameObjectPoolManager::it().PushBoardTile(this);
}

void BreadTile::FlyToMissionUI() { StartRoutine(Co_FlyToMissionUI()); }

Routine BreadTile::Co_FlyToMissionUI() {
    Crumble("FX1_BreadBlockTile_lv3_create1");
    LiftToEffectLayer();
    co_await Seconds(WAIT_TIME_FOR_FLYING);

    // Raised only for the last leg, after the crumbs; Clear sets it back to the default.
    _renderer->SetSortingLayer(SortingLayerName::EFFECT);
    AdjustBlockZPosition();
    LayerManager::it().InGameMissionUI()->FlyObject(*this);
}
