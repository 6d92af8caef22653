/*
 * Runs short scripted motions on a block's picture, one at a time. A Display call first settles
 * what is running, then starts a routine on the block. The nudge, punch and shake leave in _goBack
 * the way to their final pose, which is used both when the routine ends and when another motion
 * cuts it short. The bounce has its own handle and is put to rest by LandingBounce instead.
 */
#include "puzzle/blocks/BlockCommonAnimator.h"

#include <utility>

#include "engine/Time.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/LandingBounce.h"
#include "puzzle/board/EDirection.h"

namespace {

constexpr float NUDGE_SECONDS = GameConfig::BLOCK_NOT_SWAPPABLE_TIME;

// Towards the refused side, back beyond the rest, and home.
Curve NudgeCurve(float there, float back) {
    // The curve starts and ends at 0, with its two swings at a third and at three quarters of the
    // time.
    Curve curve = Curve::EaseInOut(0, 0, NUDGE_SECONDS, 0);
    curve.Add(NUDGE_SECONDS / 3, there);
    curve.Add(0.75f * NUDGE_SECONDS, back);
    return curve;
}

}  // namespace

// The animator and the renderer are looked up once, so the block must have them by now. A change
// of either needs another Init.
void BlockCommonAnimator::Init(Block& block) {
    _targetBlock = &block;
    _animator = block.BlockAnimator();
    _renderer = block.GetMainRenderer();
}

// Settling comes first, so that the pose is restored before the animator may write to it again.
void BlockCommonAnimator::Clear() {
    Settle();
    if (_animator && _animator->Animator()) _animator->Animator()->SetEnabled(true);
}

// Both routines are stopped before GoBack, or they could move the picture again after it was put
// back. The bounce leaves nothing in _goBack, so its rest pose is set apart.
void BlockCommonAnimator::Settle() {
    if (_cution && _renderer) LandingBounce::Rest(*_renderer->transform);
    _cution.Stop();
    _motion.Stop();
    GoBack();
}

void BlockCommonAnimator::GoBack() {
    // Emptied before the call, so a pose is restored once. A Settle after a motion that ended by
    // itself finds nothing to do.
    if (const auto goBack = std::exchange(_goBack, {})) goBack();
}

bool BlockCommonAnimator::IsBusy() const {
    return _targetBlock->IsGettingAttack() || _targetBlock->IsRemoving() || _targetBlock->IsSliding() ||
           !_targetBlock->gameObject->IsActive();
}

// Can be null. The nudge then gives up, while the punch and the shake move the block's own
// transform.
Ref<Transform> BlockCommonAnimator::MovedNode() const {
    if (_renderer) return _renderer->transform;
    return _animator ? _animator->baseTransform() : nullptr;
}

void BlockCommonAnimator::StopAnimator() {
    if (_animator && _animator->Animator()) _animator->Animator()->Rebind();
}

void BlockCommonAnimator::Rest() {
    if (_targetBlock->IsSpecialBlock()) _targetBlock->Animate(EBlockAnimationType::IDLE);
}

void BlockCommonAnimator::DisplayNotSwappableAnimation(int direction) {
    // Asked before Settle, so a refused request leaves the running motion alone.
    if (IsBusy()) return;
    Settle();
    _motion = _targetBlock->StartRoutine(Co_NotSwappable(direction));
}

Routine BlockCommonAnimator::Co_NotSwappable(int direction) {
    static const Curve offset = NudgeCurve(-GameConfig::BLOCK_CUTSION_HEIGHT, 0.2f * GameConfig::BLOCK_CUTSION_HEIGHT);
    static const Curve across = NudgeCurve(GameConfig::BLOCK_CUTSION_SCALE, -0.5f * GameConfig::BLOCK_CUTSION_SCALE);
    static const Curve along = NudgeCurve(-0.5f * GameConfig::BLOCK_CUTSION_SCALE, GameConfig::BLOCK_CUTSION_SCALE);

    const Ref<Transform> node = MovedNode();
    if (!node) co_return;
    StopAnimator();
    // Read after the animator is rebound, so the pose to come back to isn't one from the middle of
    // a state.
    const Vector3 scale = node->LocalScale(), position = node->LocalPosition(), angles = node->LocalAngles();
    // Holds copies, since Settle may call it when the routine has been stopped and its locals are
    // gone.
    _goBack = [=] {
        if (!node) return;
        node->SetLocalPosition(position);
        node->SetLocalScale(scale);
        node->SetLocalAngles(angles);
    };
    const bool isVertical = direction == EDirection::TOP || direction == EDirection::BOTTOM;
    const bool isHorizontal = direction == EDirection::LEFT || direction == EDirection::RIGHT;
    // TOP and RIGHT count as positive, BOTTOM and LEFT as negative. With any other direction the
    // loop below is skipped.
    const float side = direction == EDirection::TOP || direction == EDirection::RIGHT ? 1 : -1;

    co_await NextFrame();
    for (float passed = 0; passed <= 1 && (isVertical || isHorizontal) && node; co_await NextFrame()) {
        // Time is added before the curves are read, so the last step may overshoot: from 0.95, a
        // step of 0.1 reads them at 1.05. GoBack then sets the exact pose.
        passed += float(Time::smooth) / NUDGE_SECONDS;
        const float way = side * offset.At(passed), wider = across.At(passed), longer = along.At(passed);
        node->SetLocalPosition(position + (isVertical ? Vector3(0, way, 0) : Vector3(way, 0, 0)));
        // Across and along have opposite signs at both swings, so one side grows while the other
        // shrinks. For TOP, x takes across and y takes along; for LEFT it is the other way round.
        node->SetLocalScale(
            {scale.x + (isVertical ? wider : longer), scale.y + (isVertical ? longer : wider), scale.z});
    }
    GoBack();
    Rest();
}

// Nobody sees it without a window, and every landed block would have to be moved.
void BlockCommonAnimator::DisplayCutionAnimation(int direction) {
    static const LandingBounce bounce({-6, 2, -2, 1});
    // An invisible picture returns before Settle, so its running motion goes on.
    if (!_renderer || !_renderer->IsVisible()) return;
    Settle();
    if (_animator) _animator->StopAnimation();
    if (Screen::IsOpen())
        _cution = _targetBlock->StartRoutine(LandingBounce::Co_Play(&bounce, _renderer->transform, direction));
    else LandingBounce::Rest(*_renderer->transform);
}

void BlockCommonAnimator::DisplayPunchScaleAnimation(float startValue, float endValue) {
    if (IsBusy()) return;
    Settle();
    _motion = _targetBlock->StartRoutine(Co_PunchScale(startValue, endValue));
}

Routine BlockCommonAnimator::Co_PunchScale(float startValue, float endValue) {
    Ref<Transform> node = MovedNode();
    if (!node) node = _targetBlock->transform;
    _goBack = [=] {
        // The end value is set only here, so a punch that is cut short jumps straight to it.
        if (node) node->SetLocalScale(endValue);
    };
    // Swings around 1 whatever the end value is: 0.75 at 0.13, 1.2 at 0.26, and 1 at 0.63.
    Curve size = Curve::Straight(0, startValue, 0.63f, 1);
    for (auto [moment, value] : {Vector2(0.13f, 0.75f), {0.26f, 1.2f}, {0.36f, 0.95f}, {0.43f, 1.05f}, {0.53f, 0.95f}})
        size.Add(moment, value);

    co_await NextFrame();
    for (float passed = 0; passed <= 1 && node; co_await NextFrame()) {
        passed += float(Time::smooth) / PUNCH_SECONDS;
        node->SetLocalScale({size.At(passed), size.At(passed), node->LocalScale().z});
    }
    GoBack();
    Rest();
}

void BlockCommonAnimator::DisplayShakeAnimation() {
    if (IsBusy()) return;
    Settle();
    _motion = _targetBlock->StartRoutine(Co_Shake());
}

Routine BlockCommonAnimator::Co_Shake() {
    static const Curve angle = [] {
        Curve curve = Curve::Straight(0, 0, 0.58f, 0);
        for (auto [moment, value] :
             {Vector2(0.1f, -3.4f), {0.26f, 8.25f}, {0.34f, -11.7f}, {0.42f, 4.95f}, {0.6f, -0.66f}})
            curve.Add(moment, value);
        return curve;
    }();

    Ref<Transform> node = MovedNode();
    if (!node) node = _targetBlock->transform;
    StopAnimator();
    // Kept off during the shake, so that it doesn't write the angles too. The way back turns it on
    // again, also after an interruption.
    if (_animator) _animator->DisableAnimator();
    const Vector3 angles = node->LocalAngles();
    _goBack = [=, animator = _animator] {
        if (node) node->SetLocalAngles(angles);
        if (animator && animator->Animator()) animator->Animator()->SetEnabled(true);
    };

    co_await NextFrame();
    for (float passed = 0; passed <= 1 && node; co_await NextFrame()) {
        passed += float(Time::smooth) / SHAKE_SECONDS;
        // Only z swings, and it takes the curve's value itself: at 0.34 it is -11.7, whatever the
        // angle was before.
        node->SetLocalAngles({angles.x, angles.y, angle.At(passed)});
    }
    GoBack();
    Rest();
}
