/*
 * Takes a cup of juice from its blender to the goal panel. UpdateMission starts a routine that
 * gives the cup its picture, lifts it to the effect layer and lets it rise, then hands over to
 * FlyToMissionUI. That method updates the goal and sends the cup to the panel, or straight to the
 * pool when the panel has no item for it.
 */
#include "puzzle/obstacles/machines/BlenderResultBlock.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockLift.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/goals/MissionManager.h"
#include "sound/SoundManager.h"

COMPONENT(BlenderResultBlock);

void BlenderResultBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _renderer, _rendererFx);
}

void BlenderResultBlock::UpdateMission(int blenderType) { StartRoutine(Co_UpdateMission(blenderType)); }

Routine BlenderResultBlock::Co_UpdateMission(int blenderType) {
    SoundManager::Instance().PlaySFX("Object_mixer_complete");
    // A blender of type n shows sprite n + 10, and both renderers have to get the same one.
    _renderer->sprite = _rendererFx->sprite =
        InGameResourceManager::it().GetSprite(std::to_string(blenderType + CUP_SPRITE_DELTA), "blocks");
    LiftToEffectLayer(*this);
    const Vector3 rise(float(Random::Int(-SCATTER, SCATTER)), RISE, 0);
    Tween::MoveLocal(*transform, transform->LocalPosition() + rise, 0.5);
    _animator->Animate("FX1_BlenderResultBlock_0_create1");
    co_await Seconds(0.46);

    _animator->Animate("FX1_BlenderResultBlock_0_move1");
    FlyToMissionUI();
}

// The goal has counted the cup when its block was cut; now the panel shows it.
void BlenderResultBlock::FlyToMissionUI() {
    MissionManager::it().UpdateMission(Type());
    const Ref<InGameMissionUI> panel = LayerManager::it().InGameMissionUI();
    if (!panel || !panel->GetMissionItemTransform(Type())) return InGameObjectPoolManager::it().PushBlock(this, 0);

    // The rise takes 0.5 seconds but the routine goes on after 0.46, so its tween is still moving
    // the cup and has to end before the flight begins.
    Tween::Kill(*transform);
    AddTrailEffect(InGameObjectPoolManager::it().GetBlockTrailEffect(), "FX1_blocktrail1");
    AdjustBlockZPosition();
    panel->FlyObject(*this, EBlockTypeUtil::GetDelayMissionUpdateTime(Type(), 0));
    OnStartToFlyToUI();
}
