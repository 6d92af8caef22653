/*
 * Flies a block from its cell to a target along a curve and reports the hit. The manager calls
 * Init, then SetHasPaint, then Fly, which starts one routine: warm up, move, hit, and back to the
 * pools. During the move the aim can change from frame to frame, because the target may fall or be
 * removed by something else. It is the carrier that moves and turns, with the block hanging on it
 * as a child.
 */
#include "puzzle/obstacles/cross/CrossBlockDeliverer.h"

#include <cmath>
#include <utility>

#include "core/geometry/FlyingPath.h"
#include "engine/Time.h"
#include "engine/objects/ComponentClasses.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/cycle/BlockSlider.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/cycle/GravityManager.h"
#include "puzzle/obstacles/cross/CrossBlock.h"
#include "puzzle/obstacles/cross/CrossBlockDelivererFactory.h"
#include "puzzle/obstacles/cross/CrossBlockManager.h"
#include "sound/SoundManager.h"
#include "stage/events/InGameEventManager.h"
#include "stage/tube/EveryoneTubeManager.h"

COMPONENT(CrossBlockDeliverer);

void CrossBlockDeliverer::Init(Ref<Block> target, float addX, float addY) {
    _target = target;
    _addX = addX;
    _addY = addY;
    transform->SetLocalRotation(0);
    // The carrier already stands at the start, with addX and addY in its position, so the block
    // goes to its centre. The two are kept only for the path.
    target->transform->SetParent(transform, Transform::EKeep::LOCAL);
    target->transform->SetLocalPosition({});
}

int CrossBlockDeliverer::TargetType() const { return _target ? _target->Type() : int(EBlockType::NOT_DEFINED); }

bool CrossBlockDeliverer::IsThrownByEvent() const {
    return TargetType() == EBlockType::SPECIAL_POINT_ATTACKER_CHILD || TargetType() == EBlockType::SPECIAL_PIZZA_PIECE;
}

bool CrossBlockDeliverer::RotationRequired() const {
    return _target && (!IsThrownByEvent() || !InGameEventManager::it().IsSpringEventRunning());
}

bool CrossBlockDeliverer::HasExplodeAnimation() const {
    const InGameEventManager& events = InGameEventManager::it();
    return (TargetType() == EBlockType::SPECIAL_POINT_ATTACKER_CHILD && events.IsSpringEventRunning()) ||
           (TargetType() == EBlockType::SPECIAL_PIZZA_PIECE && events.IsPizzaEventRunning());
}

// The flight

void CrossBlockDeliverer::Fly(const CrossBlockTargetInfo& target) {
    // Stays true until Clear, so a second Fly can't start another routine or change the aim.
    if (std::exchange(_isFlying, true)) return;
    AimAt(target);
    StartRoutine(Co_Fly());
}

Routine CrossBlockDeliverer::Co_Fly() {
    static constexpr float SECONDS_OF_EXPLOSION = 0.5f;
    // Counted from before the cast until after the explosion, so the board waits for the whole
    // flight.
    CrossBlockManager::it().AddActiveObject(*this);
    co_await Co_WarmUp();
    co_await Co_Move(EveryoneTubeManager::it().IsPlaying() ? BEZIER_TIME_IN_TUBE : BEZIER_TIME);
    while (BlockSwapManager::it().IsSwappingBlock(_targetIndex)) co_await NextFrame();  // nothing hits it now
    CrossBlockManager::it().OnAttacked(*this, _targetIndex);
    if (HasExplodeAnimation()) {
        _target->Animate(EBlockAnimationType::EXPLODE_LV_1);
        co_await Seconds(SECONDS_OF_EXPLOSION);
    }
    CrossBlockManager::it().RemoveActiveObject(*this);
    PushBackToPool();
    SoundManager::Instance().PlaySFX("SpecialBlock2by2_Hit");
}

Routine CrossBlockDeliverer::Co_WarmUp() {
    static constexpr float SECONDS_OF_CAST = 0.3f;
    SoundManager::Instance().PlaySFX("SpecialBlock2by2_Remove");
    if (!IsThrownByEvent()) {
        _target->Animate(EBlockAnimationType::CAST);
        co_await Seconds(SECONDS_OF_CAST);
    }
    SoundManager::Instance().PlaySFX("SpecialBlock2by2_Butterfly");
    _target->Animate(EBlockAnimationType::MOVE);
    if (const Ref<CrossBlock> cross = Cast<CrossBlock>(_target)) cross->ClearTrail();
}

Routine CrossBlockDeliverer::Co_Move(float seconds) {
    const bool rotates = RotationRequired();
    SetBezierPoints();
    for (_bezierTime = 0; _bezierTime < 1;) {
        co_await NextFrame();
        _bezierTime += float(Time::delta) / seconds;
        // Comes before BezierPoint, so that a changed aim already counts in this frame.
        FollowTarget();
        const Vector2 from = transform->LocalPosition(), to = BezierPoint();
        transform->SetLocalPosition(to);
        if (rotates) Rotate(from, to);
    }
}

// A loop to the side away from the target, over the upper and the lower end of a square, and then to it.
void CrossBlockDeliverer::SetBezierPoints() {
    static constexpr float WIDTH = GameConfig::BLOCK_WIDTH, HEIGHT = GameConfig::BLOCK_HEIGHT;
    // A new target in flight also draws the path from here, so the block must keep its index until
    // it lands.
    const Vector2 from = Coordinate::ToBlockPosition(_target->Index()) + Vector2{_addX, _addY};
    const Vector2 to = Coordinate::ToBlockPosition(_targetIndex);
    // Measured in blocks from a start at (0, 0), a target at (-3, 1) gives the points (0, 3), (4,
    // 3), (4, -3), (0.5, -3) and (-3, 1). A target straight above or below counts as one to the
    // right.
    const float side = from.x + (to.x < from.x ? 4 : -4) * WIDTH;
    const float top = from.y + 3 * HEIGHT, bottom = from.y - 3 * HEIGHT;
    _bezierPoints = {from, {from.x, top}, {side, top}, {side, bottom}, {(to.x + side) / 2, bottom}, to};
}

Vector2 CrossBlockDeliverer::BezierPoint() const {
    const auto& [p0, p1, p2, p3, p4, p5] = _bezierPoints;
    return FlyingPath::Bezier5(p0, p1, p2, p3, p4, p5, _bezierTime);
}

// The block is drawn flying up.
void CrossBlockDeliverer::Rotate(Vector2 from, Vector2 to) {
    const Vector2 way = to - from;
    // Up is 90 degrees for atan2 and 0 for the picture.
    transform->SetLocalRotation(ToDegrees(std::atan2(way.y, way.x)) - 90);
}

// The target

void CrossBlockDeliverer::AimAt(const CrossBlockTargetInfo& target) {
    _targetIndex = target.index;
    _trackingTarget = target.targetBlock;
}

void CrossBlockDeliverer::ChangeTarget() {
    AimAt(CrossBlockManager::it().GetNewTarget(*this));
    SetBezierPoints();
}

void CrossBlockDeliverer::FollowTarget() {
    if (_trackingTarget && _trackingTarget->IsRemoving()) {  // somebody else was faster
        // Early on it picks another target. From half of the way it keeps its last aim and lands
        // there, even if nothing is left to hit.
        if (_bezierTime < CONTROLLABLE_TIME) ChangeTarget();
        else _trackingTarget = nullptr;
    }
    if (!_trackingTarget || !_trackingTarget->IsSliding()) return;
    int cell = _trackingTarget->BlockSlider()->DstIndex();
    // A baby isn't hit itself, so the aim is the cell after the one where it will stop.
    if (EBlockTypeUtil::IsBabyBlock(_trackingTarget->Type())) cell = GravityManager::it().GetNextIndex(cell);
    if (!CrossBlockManager::it().IsAttackableIndex(cell)) return;
    _targetIndex = cell;
    // Only the end moves. At a time of 0.5 it weighs 0.5 to the fifth, about 0.03, and at 0.9
    // about 0.59, so a late change bends the way more.
    _bezierPoints.back() = Coordinate::ToBlockPosition(cell);
}

// The pool

void CrossBlockDeliverer::PushBackToPool() {
    // Emptied first, so a second call has no block to push again.
    if (const Ref<Block> block = std::exchange(_target, nullptr)) {
        block->StopAnimateBlock();
        block->transform->SetLocalRotation(0);
        InGameObjectPoolManager::it().PushBlock(block, 0);
    }
    InGameObjectPoolManager::it().CrossBlockDelivererFactory().PushObject(this);
}

void CrossBlockDeliverer::Clear() {
    _targetIndex = -1;
    _trackingTarget = nullptr;
    _isFlying = _hasPaint = false;
    _bezierTime = _addX = _addY = 0;
    transform->SetLocalRotation(0);
    StopAllRoutines();
}
