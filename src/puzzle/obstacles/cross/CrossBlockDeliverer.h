#pragma once

#include <array>
#include <functional>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Block;
struct CrossBlockTargetInfo;

// Carries a block in a loop over the board to its target, and follows the target when it falls.
class CrossBlockDeliverer : public QORBehaviour {
public:
    using OnAttacked = std::function<void(CrossBlockDeliverer& deliverer, int index)>;

    void Init(Ref<Block> target, float addX, float addY);
    void Fly(const CrossBlockTargetInfo& target, OnAttacked onAttacked);
    void PushBackToPool();
    void Clear();

    int TargetType() const;                        // of the block that it carries
    bool HasPaint() const { return _hasPaint; }    // it comes from a painted cell
    void SetHasPaint(bool hasPaint) { _hasPaint = hasPaint; }

    static constexpr float BEZIER_TIME = 0.9f;             // seconds of a flight
    static constexpr float BEZIER_TIME_IN_TUBE = 0.6f;
    static constexpr float CONTROLLABLE_TIME = 0.5f;       // the part of the way on which it can choose a new target

private:
    Ref<Block> _target;
    int _targetIndex = -1;
    bool _isFlying = false, _isWarmingUp = false;
    Ref<Block> _trackingTarget;                            // what it follows, or none
    bool _isTracking = false;
    float _bezierTime = 0;                                 // from 0 to 1
    std::array<Vector2, 6> _bezierPoints;
    bool _hasPaint = false;
    float _addX = 0, _addY = 0;                            // where it begins, from the centre of its cell
    OnAttacked _onAttacked;
};
