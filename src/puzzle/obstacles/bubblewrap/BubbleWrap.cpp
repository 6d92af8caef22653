/*
 * Runs one cell of a sheet of bubble wrap and the waves that cross it. A wave goes from cell to
 * cell within a sheet, and the first wrap that can still pop takes it from the controller's
 * pending list; the others only shake or shimmer and pass it on. Popping is a routine that ends by
 * asking whether the whole sheet is done. The bubbles and the pooled effect stand in for each
 * other, so ShowEffect hides the bubbles, and whoever ends the effect has to see that they are
 * shown again if needed.
 */
#include "puzzle/obstacles/bubblewrap/BubbleWrap.h"

#include <algorithm>
#include <utility>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/ObstacleFactory.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrapController.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrapEffect.h"
#include "sound/SoundManager.h"

COMPONENT(BubbleWrap);

void BubbleWrap::Describe(Fields& field) {
    FIELDS(field, _animator, _renderer, _floorLTRenderer, _floorRTRenderer, _floorLBRenderer, _floorRBRenderer);
}

void BubbleWrap::Init(int cell, int groupId) {
    _index = cell;
    _groupId = groupId;
    _removed = false;
    _lastWaveIds.clear();
    BlockPainter::DrawSpriteByName(_renderer, "obstacle_111");
    _renderer->SetVisible(true);
    PlayState("FX1_BubbleWrap_idle1");
}

void BubbleWrap::Clear() {
    _index = _groupId = -1;
    _removed = _isGettingAttack = false;
    _lastWaveIds.clear();
    // Routines stop first, so that none of them can touch the effect or the floor after they are
    // reset for the next use.
    StopAllRoutines();
    HideEffect();
    for (const auto& floor : Floors()) {
        Tween::Kill(*floor);
        floor->color = {};
    }
}

void BubbleWrap::DrawFloorImage(int direction, std::string_view spriteName, float degrees, bool flipX, bool flipY) {
    const Ref<SpriteRenderer> floor = direction == EDirection::TOP_RIGHT      ? _floorRTRenderer
                                      : direction == EDirection::BOTTOM_RIGHT ? _floorRBRenderer
                                      : direction == EDirection::BOTTOM_LEFT  ? _floorLBRenderer
                                      : direction == EDirection::TOP_LEFT     ? _floorLTRenderer
                                                                              : nullptr;
    // A direction that is not one of the four diagonals draws nothing.
    if (!floor) return;

    BlockPainter::DrawSpriteByName(floor, spriteName);
    floor->transform->SetLocalRotation(degrees);
    floor->transform->SetLocalScale({flipX ? -1.0f : 1.0f, flipY ? -1.0f : 1.0f, 1});
    floor->SetVisible(true);
}

// Waves

void BubbleWrap::GetAttacked(int waveId, bool gotAttackedDirectly) {
    BubbleWrapController* wraps = LayerManager::it().ObstacleLayer()->BubbleWrapController();
    // Each wave counts once per wrap. Neighbours send it back, and without this check it would run
    // to and fro without end.
    if (!wraps || std::ranges::count(_lastWaveIds, waveId) > 0) return;

    if (!_isGettingAttack && !_removed && wraps->AttackRequired(_groupId, waveId)) {
        _isGettingAttack = true;
        // Taking the wave off the list is what limits it to one pop. The wave itself still travels
        // on from here, but finds AttackRequired false in the next cells.
        wraps->UpdateAttackWaveList(_groupId, waveId);
        StartRoutine(Co_GetAttacked(waveId, gotAttackedDirectly));
        return;
    }

    // A wrap in the middle of popping keeps its own animation and only passes the wave on.
    if (!_isGettingAttack) {
        DisplayColorWave();
        if (_removed) PlayState("FX1_BubbleWrap_wave");
        else DisplayTension();
    }
    StartRoutine(Co_WaveAround(waveId));
}

Routine BubbleWrap::Co_GetAttacked(int waveId, bool gotAttackedDirectly) {
    // A tension routine still waiting would show the bubbles and give back the effect halfway
    // through the pop.
    _tension.Stop();
    ShowEffect().DisplayGetAttacked();
    SoundManager::Instance().PlaySFX(gotAttackedDirectly ? "Object_bubblewrap_Hit1" : "Object_bubblewrap_Hit2");
    StartRoutine(Co_WaveAround(waveId));
    co_await Seconds(POP_SECONDS);

    for (const auto& floor : Floors())
        if (floor->sprite) BlockPainter::DrawSpriteByName(floor, floor->sprite->name + "_removed");
    BlockPainter::DrawSpriteByName(_renderer, "obstacle_111_removed");
    _renderer->SetVisible(true);
    co_await Seconds(AFTER_POP_SECONDS);

    HideEffect();
    // Both flags must be set before the check at the end, since the controller counts a wrap only
    // when it has popped and is no longer popping. Otherwise the last pop would not finish the
    // sheet.
    _isGettingAttack = false;
    _removed = true;
    PlayState("FX1_BubbleWrap_idle2");
    LayerManager::it().ObstacleLayer()->CheckBubbleWrapAllRemoved(_groupId);
}

Routine BubbleWrap::Co_WaveAround(int waveId) {
    // Noted before the wait, so that a wave coming back from a neighbour is already known.
    _lastWaveIds.push_back(waveId);
    co_await Seconds(WAVE_SECONDS);

    for (const int cell : IndexUtil::GetCross4Indice(_index)) {
        const Ref<BubbleWrap> neighbour = LayerManager::it().ObstacleLayer()->GetBubbleWrapAt(cell);
        // Another sheet may lie right beside this one, and waves do not cross over to it.
        if (neighbour && neighbour->GroupId() == _groupId) neighbour->GetAttacked(waveId, false);
    }
}

void BubbleWrap::Remove() { StartRoutine(Co_Remove()); }

Routine BubbleWrap::Co_Remove() {
    PlayState("FX1_BubbleWrap_remove1");
    co_await Seconds(REMOVE_SECONDS);
    InGameObjectPoolManager::it().ObstacleFactory().PushBubbleWrap(this);
}

// Looks

void BubbleWrap::DisplayColorWave() {
    _colorWave.Stop();
    _colorWave = StartRoutine(Co_WaveColor());
}

Routine BubbleWrap::Co_WaveColor() {
    constexpr float HALF = COLOR_WAVE_SECONDS / 2;
    // The floor darkens for 0.4 / 2 = 0.2 seconds and takes as long to return to the default
    // colour.
    for (const auto& floor : Floors()) TweenColor(*floor, {0.75f, 0.75f, 0.75f, 1}, HALF);
    co_await Seconds(HALF);
    for (const auto& floor : Floors()) TweenColor(*floor, {}, HALF);
}

void BubbleWrap::TweenColor(SpriteRenderer& target, Color color, float seconds) {
    // A wave may arrive while the last one still fades, and two tweens would fight over the same
    // colour.
    Tween::Kill(target);
    Tween::Colour(target, color, seconds);
}

void BubbleWrap::DisplayTension() {
    _tension.Stop();
    _tension = StartRoutine(Co_DisplayTension());
}

Routine BubbleWrap::Co_DisplayTension() {
    ShowEffect().DisplayTension();
    co_await Seconds(TENSION_SECONDS);
    _renderer->SetVisible(true);
    HideEffect();
}

BubbleWrapEffect& BubbleWrap::ShowEffect() {
    // An effect still held from an earlier shake is used again, so a wrap has one at most.
    if (!_effect) _effect = InGameObjectPoolManager::it().ObstacleFactory().GetBubbleWrapEffect();
    _effect->transform->SetParent(transform, Transform::EKeep::LOCAL);
    _effect->transform->SetLocalPosition({0, 0, EFFECT_DEPTH});
    _effect->gameObject->SetActive(true);
    _renderer->SetVisible(false);
    return *_effect;
}

void BubbleWrap::HideEffect() {
    InGameObjectPoolManager::it().ObstacleFactory().PushBubbleWrapEffect(std::exchange(_effect, nullptr));
}

void BubbleWrap::PlayState(std::string_view state) {
    _animator->Rebind();
    _animator->Play(state);
}

std::array<Ref<SpriteRenderer>, 4> BubbleWrap::Floors() const {
    return {_floorLTRenderer, _floorRTRenderer, _floorLBRenderer, _floorRBRenderer};
}
