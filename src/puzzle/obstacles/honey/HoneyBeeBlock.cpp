/*
 * Sends a bee from one cell to another, where it removes the block. Co_Attack runs the stages in
 * order: a swing up beside the target, a short shake while turning, a dive, and the hit.
 * _targetIndex and _moveLeft carry the aim and the side from stage to stage. The list of targets
 * is shared, and its marks let a bee whose target is lost choose one that is not yet taken.
 * MissionBlockManager knows the bee as active from the start until the hit.
 */
#include "puzzle/obstacles/honey/HoneyBeeBlock.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "core/geometry/FlyingPath.h"
#include "core/lists/RandomUtil.h"
#include "engine/Time.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "sound/SoundManager.h"

COMPONENT(HoneyBeeBlock);

void HoneyBeeBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _root);
}

void HoneyBeeBlock::ReInit(int index, int type) { InitData(index, type); }

void HoneyBeeBlock::Clear() {
    Block::Clear();
    _moveLeft = false;
    _targetIndex = -1;
    // Also done here, so that a bee cleared in the middle of its flight doesn't stay listed as
    // active.
    MissionBlockManager::it().RemoveActiveHoneyBeeBlock(this);
}

// The attack

void HoneyBeeBlock::Attack(int from, int target, std::shared_ptr<Targets> targets, std::function<void()> onComplete) {
    _targetIndex = target;
    _animator->Animate("FX1_HoneyBeeBlock_create1");
    SoundManager::Instance().PlaySFX("HoneyBee_3");
    StartRoutine(Co_Attack(from, std::move(targets), std::move(onComplete)));
}

Routine HoneyBeeBlock::Co_Attack(int from, std::shared_ptr<Targets> targets, std::function<void()> onComplete) {
    MissionBlockManager::it().AddActiveHoneyBeeBlock(this);
    transform->SetLocalRotation(0);
    // This also sets _moveLeft, which the later stages read, so it has to come first.
    const Path swing = GetBezierPointsStep1(from, _targetIndex);
    co_await Co_AttackStep1(swing);
    co_await Co_Wait(swing.end);
    co_await Co_AttackStep2(GetBezierPointsStep2(swing.end, Coordinate::ToBlockPosition(_targetIndex)), targets);
    while (BlockSwapManager::it().IsSwappingBlock(_targetIndex)) co_await NextFrame();  // nothing hits it now

    _animator->Animate("FX1_HoneyBeeBlock_explode1");
    // The target may have been lost since the last look in the dive; then the bee bursts without
    // removing anything.
    if (IsAttackable(_targetIndex)) BlockRemovalManager::it().RemoveAt(_targetIndex, EBlockRemovalType::REMOVE_ONLY_AT);
    // The bee stops counting as active before its explosion has played out.
    MissionBlockManager::it().RemoveActiveHoneyBeeBlock(this);
    co_await Seconds(EXPLOSION_TIME);
    // Called without a test: an empty function would throw here, so the caller has to pass a real
    // one.
    onComplete();
}

// Head first, and faster with every frame.
Routine HoneyBeeBlock::Co_AttackStep1(Path path) {
    transform->SetLocalScale({_moveLeft ? -1.0f : 1.0f, 1, 1});
    _root->SetLocalRotation(_moveLeft ? 40 : 20);
    for (float phase = 0, progress = 0; progress < 1; co_await NextFrame()) {
        phase += float(Time::delta) / FLYING_SPEED_STEP_1;
        // Without this the bee would fly on during a pause, since the line below adds to progress
        // even when phase stands still.
        if (Time::delta <= 0) continue;  // the game is paused
        // The sine is added once per frame. If phase gains 0.1 a frame, progress goes 0.16, 0.47,
        // 0.92 and passes 1 in the fourth, where min holds the bee at the end of its path.
        progress += std::sin(phase * std::numbers::pi_v<float> / 2);
        const Vector2 from = transform->LocalPosition();
        const Vector2 to = FlyingPath::Bezier2(path.start, path.control, path.end, std::min(progress, 1.0f));
        transform->SetLocalPosition(to);
        // Flying straight up gives 90 + 270 = 360, no turn at all, so the picture has its head at
        // the top.
        transform->SetLocalRotation(GetAngle(from, to) + 270);
    }
}

// It turns its sting towards the target.
Routine HoneyBeeBlock::Co_Wait(Vector2 place) {
    Tween::ShakePosition(*transform, WAIT_TIME_BETWEEN_STEP_1_AND_2, {10, 10, 0}, 50, 90, true);
    // A target straight below gives -90 + 90 = 0, so the bee is upright with its lower end towards
    // it.
    Tween::Rotate(*transform, {0, 0, GetAngle(place, Coordinate::ToBlockPosition(_targetIndex)) + 90},
                  WAIT_TIME_BETWEEN_STEP_1_AND_2);
    co_await Seconds(WAIT_TIME_BETWEEN_STEP_1_AND_2);
}

// At every second tenth of the dive it looks whether its target can still be stung.
Routine HoneyBeeBlock::Co_AttackStep2(Path path, std::shared_ptr<Targets> targets) {
    // No tenth has this number, so the first frame makes a check too.
    int checkedTenth = -1;
    for (float progress = 0; progress < 1; co_await NextFrame()) {
        progress += float(Time::delta) / FLYING_TIME_STEP_2;
        // Progress 0.47 gives tenth 4 and one check, 0.55 gives 5 and none. A long frame can leap
        // over a check, as from 0.19 to 0.31.
        if (const int tenth = int(progress * 10); tenth % 2 == 0 && tenth != checkedTenth) {
            checkedTenth = tenth;
            const int other = IsAttackable(_targetIndex) ? -1 : GetOtherAvailableIndex(_targetIndex, *targets);
            if (other >= 0) _targetIndex = other;
            // Only the end of the curve moves. It weighs progress squared, so at 0.4 a change of
            // target shifts the bee by 0.16 of the distance between the two. If no other target is
            // free, the old one stays.
            path.end = Coordinate::ToBlockPosition(_targetIndex);
        }
        transform->SetLocalPosition(FlyingPath::Bezier2(path.start, path.control, path.end, std::min(progress, 1.0f)));
    }
}

// Its ways

HoneyBeeBlock::Path HoneyBeeBlock::GetBezierPointsStep1(int from, int target) {
    const Vector2 start = Coordinate::ToBlockPosition(from), goal = Coordinate::ToBlockPosition(target);
    // With the target in the same column, chance decides the side.
    _moveLeft = goal.x == start.x ? RandomUtil::GetRandomTrueFalse() : goal.x < start.x;
    const float x = goal.x + (_moveLeft ? -STEP_1_X_VALUE_DELTA : STEP_1_X_VALUE_DELTA);
    // The control point lies level with the start, so the bee first moves sideways and then climbs
    // above the higher of the two cells.
    return {start, {x, start.y}, {x, std::max(start.y, goal.y) + STEP_1_Y_VALUE_DELTA}};
}

HoneyBeeBlock::Path HoneyBeeBlock::GetBezierPointsStep2(Vector2 start, Vector2 target) const {
    const float x = start.x + (_moveLeft ? -STEP_2_X_VALUE_DELTA : STEP_2_X_VALUE_DELTA);
    // The curve bulges further out on the side of the swing, halfway down to the target.
    return {start, {x, (start.y + target.y) / 2}, target};
}

bool HoneyBeeBlock::IsAttackable(int cell) {
    return EBlockTypeUtil::IsAttackableByHoneyBeeBlock(LayerManager::it().BlockLayer()->GetBlockTypeAtOrMovingTo(cell));
}

// Takes the first target that is unmarked and still attackable, and marks it so that others with
// the same list pass it by. On -1 no mark has changed.
int HoneyBeeBlock::GetOtherAvailableIndex(int current, Targets& targets) {
    Target* old = nullptr;
    for (Target& target : targets) {
        if (target.isBeingTargeted) {
            if (target.index == current) old = &target;
        } else if (IsAttackable(target.index)) {
            target.isBeingTargeted = true;
            if (old) old->isBeingTargeted = false;
            return target.index;
        }
    }
    return -1;
}

// In degrees, counterclockwise from the right: straight up is 90, straight down -90.
float HoneyBeeBlock::GetAngle(Vector2 from, Vector2 to) {
    return std::atan2(to.y - from.y, to.x - from.x) * 180 / std::numbers::pi_v<float>;
}
