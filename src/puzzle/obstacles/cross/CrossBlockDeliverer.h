#pragma once

#include <array>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Block;
struct CrossBlockTargetInfo;

// Carries a block in a loop over the board to its target, and follows the target when it falls.
class CrossBlockDeliverer : public QORBehaviour {
public:
    void Init(Ref<Block> target, float addX, float addY);  // takes the block, and begins so far from its cell's centre
    void Fly(const CrossBlockTargetInfo& target);          // nothing while it flies already
    void PushBackToPool();                                 // with the block
    void Clear();

    int TargetType() const;                      // of the block that it carries
    bool HasPaint() const { return _hasPaint; }  // it comes from a painted cell
    void SetHasPaint(bool hasPaint) { _hasPaint = hasPaint; }

    static constexpr float BEZIER_TIME = 0.9f;  // seconds of a flight
    static constexpr float BEZIER_TIME_IN_TUBE = 0.6f;
    static constexpr float CONTROLLABLE_TIME = 0.5f;  // the part of the way on which it can choose a new target

private:
    Routine Co_Fly();
    Routine Co_WarmUp();
    Routine Co_Move(float seconds);
    void AimAt(const CrossBlockTargetInfo& target);
    void ChangeTarget();
    void FollowTarget();
    void SetBezierPoints();
    Vector2 BezierPoint() const;
    void Rotate(Vector2 from, Vector2 to);

    bool IsThrownByEvent() const;
    bool HasExplodeAnimation() const;
    bool RotationRequired() const;

    Ref<Block> _target;
    int _targetIndex = -1;       // where it flies to
    Ref<Block> _trackingTarget;  // what it follows, or null
    bool _isFlying = false;
    float _bezierTime = 0;  // from 0 to 1
    std::array<Vector2, 6> _bezierPoints;
    bool _hasPaint = false;
    float _addX = 0, _addY = 0;
};
