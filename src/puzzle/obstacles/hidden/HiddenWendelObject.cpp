/*
 * Shows one hidden object from its idle pose to its arrival at the goal panel. Init lays it over
 * its cells, and Catch starts the routine that cheers, jumps to the panel, plays the settling
 * animation and finally reports to the caller. Clear takes back what the flight has changed, so
 * that the object can be used again.
 */
#include "puzzle/obstacles/hidden/HiddenWendelObject.h"

#include <algorithm>

#include "core/SortingLayerName.h"
#include "engine/drawing/Renderer.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/GoalJump.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/hidden/HiddenObjectLayer.h"
#include "puzzle/obstacles/hidden/HiddenObjectPainter.h"
#include "puzzle/stage/StageData.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"

COMPONENT(HiddenWendelObject);
// The variable exists for the call, which registers at program start on which stages the sheet
// "hidden_objects" is wanted.
static const bool loadsHiddenObjects = StageSheets::Add("hidden_objects", [](const StageData& stage) {
    return stage.missionData.IsMissionType(HiddenObjectLayer::WENDEL_GOAL);
});

void HiddenWendelObject::Describe(Fields& field) { FIELDS(field, _animator, _settleAnimator); }

void HiddenWendelObject::Init(const HiddenObjInfo& info) {
    _info = info;
    // An earlier flight may have left the two animators the other way round, see OnMovedToUI.
    _animator->gameObject->SetActive(true);
    _animator->Animate("FX1_Wendel_0_idle1");
    _settleAnimator->gameObject->SetActive(false);
    HiddenObjectPainter::SetPosition(*transform, info);
}

void HiddenWendelObject::Clear() {
    SetSortingLayer(SortingLayerName::DEFAULT);
    // Tweens end before scale and rotation are reset, or a running one would overwrite the values.
    Tween::Kill(*transform);
    transform->SetLocalScale(1);
    transform->SetLocalRotation(0);
    _isRemoving = false;
}

bool HiddenWendelObject::OccupyAt(int cell) const { return std::ranges::count(GetOccupiedIndice(), cell) > 0; }

void HiddenWendelObject::Catch(std::function<void()> onSettled) {
    // A second call while the first one runs is dropped, and its onSettled is never called.
    if (!_isRemoving) StartRoutine(Co_Catch(std::move(onSettled)));
}

Routine HiddenWendelObject::Co_Catch(std::function<void()> onSettled) {
    // Set before the first wait, so that no other Catch can slip in.
    _isRemoving = true;
    transform->SetParent(LayerManager::it().EffectLayer()->transform, Transform::EKeep::LOCAL);
    _animator->Animate("FX1_Wendel_0_remove1");
    SoundManager::Instance().PlaySFX("Wendel_Wahahoo");
    SoundManager::Instance().PlaySFX("Block_Wendel_Find");
    const GoalJump jump(*transform, HiddenObjectLayer::WENDEL_GOAL, _info.index);
    // The goal hears of it at once, but with the length of joy and flight as a delay, which is
    // when he lands.
    MissionManager::it().UpdateMission(HiddenObjectLayer::WENDEL_GOAL, JOY_TIME + jump.Seconds());
    co_await Seconds(JOY_TIME);

    // Without a goal to jump to, flight and settling are skipped and the object is reported right
    // after the joy.
    if (jump.Goal()) {
        _animator->Animate("FX1_Wendel_0_move1");
        SetSortingLayer(SortingLayerName::EFFECT);
        // An object that lay on its side turns upright on the way.
        Tween::Rotate(*transform, {}, jump.Seconds());
        Tween::Scale(*transform, {0.5f, 0.5f, 1}, jump.Seconds());
        jump.Start();
        co_await Seconds(jump.Seconds());

        OnMovedToUI();
        co_await Seconds(SETTLE_TIME);
    }
    // Last of all, because the callback from HiddenObjectLayer gives this object back to the pool.
    if (onSettled) onSettled();
}

void HiddenWendelObject::OnMovedToUI() {
    _animator->StopAnimation();
    _animator->gameObject->SetActive(false);
    _settleAnimator->gameObject->SetActive(true);
    _settleAnimator->Animate("FX1_Wendel_0_settle1");
    SoundManager::Instance().PlaySFX("Mission_Block");
}

void HiddenWendelObject::SetSortingLayer(std::string_view layer) {
    for (const Ref<Renderer>& renderer : gameObject->GetComponentsInChildren<Renderer>(true))
        renderer->SetSortingLayer(layer);
}
