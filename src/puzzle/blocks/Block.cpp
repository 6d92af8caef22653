/*
 * A block of the board from its start in a cell until it returns to the pool. Init gives it a cell
 * and a type, and Clear resets it for its next use. Sliding is left to a BlockSlider, small
 * motions to a BlockCommonAnimator, both made only when needed. A block that goes away first
 * leaves its cell, with or without a refill, and is then pushed to the pool; one that counts for a
 * goal can fly to the goal panel with a trail behind it.
 */
#include "puzzle/blocks/Block.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockCommonAnimator.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockSlider.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/goals/InGameMissionUI.h"

Block::Block() = default;
Block::~Block() = default;

void Block::Describe(Fields& field) { FIELDS(field, _animator); }

// Its life

void Block::Init(int index, int type) { InitData(index, type); }

void Block::InitData(int index, int type) {
    _index = _home = index;
    _type = type;
    // Made once and kept when the object is used again. A later type that can't slide leaves it in
    // place, so the other methods test the pointer and not the type.
    if (!_blockSlider && EBlockTypeUtil::IsSlidableBlock(type)) _blockSlider = std::make_unique<::BlockSlider>(*this);
}

void Block::Clear() {
    // An index of -1 means that the block is in no cell, and IsStable is false from here on.
    _index = _oldIndex = -1;
    _isRemoving = _isGettingAttack = _isCreatingSpecial = _isAttacking = false;
    // Running tweens end before the scale is reset, or a Sink still under way would shrink the
    // block again.
    Tween::Kill(*transform);
    transform->SetLocalScale(1);
    StopTrailEffect();
    if (_blockSlider) _blockSlider->Clear();
    if (_commonAnimator) _commonAnimator->Clear();
    StopAllRoutines();
}

bool Block::IsSliding() const { return _blockSlider && _blockSlider->IsSliding(); }

// Stable means in a cell and not busy: one set flag or a running slide is enough to make it false.
bool Block::IsStable() const {
    return _index >= 0 && !_isRemoving && !_isGettingAttack && !_isCreatingSpecial && !_isAttacking && !IsSliding();
}

// Moves

void Block::SlideTo(int destination, float initialVelocity) {
    if (_blockSlider) _blockSlider->SetData(_index, destination, initialVelocity);
}

void Block::StopSliding(std::function<void(int index)> onStopped) {
    // Without a slider the block already rests, so the callback gets its present cell at once.
    if (_blockSlider) _blockSlider->Stop(std::move(onStopped));
    else if (onStopped) onStopped(_index);
}

void Block::MoveTo(Vector3 position, float seconds, std::function<void()> onMoved) {
    Tween::MoveLocal(*transform, position, seconds).OnComplete(std::move(onMoved));
}

void Block::Sink(float seconds, std::function<void()> onSinked) {
    Tween::Scale(*transform, {0, 0, 0}, seconds).Ease(EEase::IN_BACK).OnComplete(std::move(onSinked));
}

void Block::Rise(float seconds, std::function<void()> onRised) {
    Tween::Scale(*transform, {1, 1, 1}, seconds).Ease(EEase::LINEAR).OnComplete(std::move(onRised));
}

void Block::RemoveAfterMove(Vector3 destination) {
    // The block leaves its cell only on arrival, after 0.15 seconds, and goes to the pool without
    // further delay.
    MoveTo(destination, GameConfig::BLOCK_COMPOSITION_TIME, [this] { SlideOnThisAndPushBackNow(0); });
}

// Leaving the cell

void Block::SlideOnThis(float seconds) {
    if (seconds > 0) StartRoutine(Co_SlideOnThis(seconds));
    else BlockSlidingManager::it().SlideAfterRemoved(_index, this);
}

Routine Block::Co_SlideOnThis(float seconds) {
    co_await Seconds(seconds);
    SlideOnThis(0);
}

void Block::SlideOnThisAndPushBack(float secondsToSlide, float secondsToPushToPool) {
    if (secondsToSlide > 0) StartRoutine(Co_SlideOnThisAndPushBack(secondsToSlide, secondsToPushToPool));
    else SlideOnThisAndPushBackNow(secondsToPushToPool);
}

// Whoever keeps the cell busy refills it later, so an unstable one is only left.
Routine Block::Co_SlideOnThisAndPushBack(float secondsToSlide, float secondsToPushToPool) {
    // Asked before the wait, since the answer decides when the cell is left: a stable cell keeps
    // the block until its refill starts, an unstable one loses it at once.
    const bool isRefilled = BlockStableJudgeManager::it().IsStableAt(_index);
    if (!isRefilled) LeaveCell(false);
    co_await Seconds(secondsToSlide);
    if (isRefilled) LeaveCell(true);
    // Both times count from the start, so the wait already spent is taken off. With 0.25 and 0.8
    // the cell is refilled after 0.25 seconds and the push follows 0.55 later. If the second time
    // isn't longer, the block is pushed at once.
    InGameObjectPoolManager::it().PushBlock(this, secondsToPushToPool - secondsToSlide);
}

void Block::SlideOnThisAndPushBackNow(float secondsToPushToPool) {
    // The cell has to be left before the push, because this needs _index and a block in the pool
    // may already be in use again.
    LeaveCell(BlockStableJudgeManager::it().IsStableAt(_index));
    InGameObjectPoolManager::it().PushBlock(this, secondsToPushToPool);
}

void Block::LeaveCell(bool isRefilled) {
    if (isRefilled) BlockSlidingManager::it().SlideAfterRemoved(_index, this);
    else LayerManager::it().BlockLayer()->SetNullAt(_index, this, false);
}

// The way to the goal panel

void Block::FlyToMissionUI() {
    Animate(EBlockAnimationType::JUMP);
    transform->SetParent(LayerManager::it().EffectLayer()->transform, Transform::EKeep::LOCAL);
    StartRoutine(Co_FlyToMissionUI());
}

Routine Block::Co_FlyToMissionUI() {
    // The jump plays out first; Clear stops this routine, so a block returned meanwhile doesn't
    // take off.
    co_await Seconds(JUMP_ANIMATION_TIME);
    AddTrailEffect(InGameObjectPoolManager::it().GetBlockTrailEffect(), "FX1_blocktrail1");
    AdjustBlockZPosition();
    LayerManager::it().InGameMissionUI()->FlyObject(*this, EBlockTypeUtil::GetDelayMissionUpdateTime(_type, 0));
    OnStartToFlyToUI();
}

float Block::AdjustBlockZPosition() {
    Vector3 position = transform->LocalPosition();
    // Shifts the block by one unit for each block in flight, so that they don't share a depth:
    // from z 0 with three flying it goes to -3. This runs before the block's own FlyObject.
    position.z -= float(LayerManager::it().InGameMissionUI()->FlyingBlockCount());
    transform->SetLocalPosition(position);
    return position.z;
}

void Block::OnArrivedAtUI() {
    StopTrailEffect();
    LayerManager::it().InGameMissionUI()->UpdateMissionUI(this);
}

// Looks

Ref<SpriteRenderer> Block::GetMainRenderer() const { return _animator ? _animator->Renderer() : nullptr; }

void Block::StopAnimateBlock() {
    if (_animator) _animator->StopAnimation();
}

void Block::DisableAnimator() {
    if (_animator) _animator->DisableAnimator();
}

void Block::SetHintBlock(int direction4) {
    // The direction is added to HINT_TOP, so the hint animations must stand in the order of the
    // values of EDirection4. Without a direction the centre one is played.
    Animate(direction4 == EDirection4::NOT_DEFINED ? int(EBlockAnimationType::HINT_CENTER)
                                                   : EBlockAnimationType::HINT_TOP + direction4);
}

void Block::UnsetHintBlock() {
    // A block that is being removed must not fall back to idle in the middle of its removal.
    if (!_isRemoving) Animate(EBlockAnimationType::IDLE);
}

BlockCommonAnimator& Block::CommonAnimator() {
    // Made at the first motion that needs it, which is why Clear checks the pointer instead of
    // calling this.
    if (!_commonAnimator) {
        _commonAnimator = MakeOwned<BlockCommonAnimator>();
        _commonAnimator->Init(*this);
    }
    return *_commonAnimator;
}

void Block::ShowNotSwappable(int source, int destination) {
    CommonAnimator().DisplayNotSwappableAnimation(EDirectionUtil::GetDirectionAToB(source, destination));
}

void Block::ShowCutionAnimation(int direction) {
    if (GetMainRenderer()) CommonAnimator().DisplayCutionAnimation(direction);
}

void Block::ShowShakeAnimation() { CommonAnimator().DisplayShakeAnimation(); }

void Block::ShowPunchScaleAnimation(float startValue, float endValue) {
    CommonAnimator().DisplayPunchScaleAnimation(startValue, endValue);
}

void Block::AddTrailEffect(Ref<::BlockAnimator> effect, std::string_view label) {
    if (!effect) return;
    // The former trail goes back to its pool first; otherwise it would stay attached with nothing
    // left to return it. A null effect has already returned above and leaves the former trail
    // running.
    StopTrailEffect();
    _trailEffect = effect;
    effect->Animator()->Rebind();
    effect->Animator()->Play(label);
    effect->transform->SetParent(transform, Transform::EKeep::LOCAL);
    effect->transform->SetLocalPosition({});
}

void Block::StopTrailEffect() {
    // The field is emptied before the effect is pushed, so a second call, such as Clear after
    // OnArrivedAtUI, finds null and can't put the same effect into the pool twice.
    const Ref<::BlockAnimator> effect = std::exchange(_trailEffect, nullptr);
    if (!effect) return;
    effect->StopAnimation();
    InGameObjectPoolManager::it().PushBlockTrail(effect);
}
