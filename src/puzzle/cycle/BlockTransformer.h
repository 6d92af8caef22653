#pragma once

#include "engine/Math.h"

class Transform;

// Moves a falling block. Nobody else moves it meanwhile, and its depth stays as it is.
class BlockTransformer {
public:
    explicit BlockTransformer(Transform& block) : _transform(block) {}

    void WarmUp();  // starts where the block is
    Vector2 Position() const { return _position; }
    bool Move(float distance, int direction, Vector2 target);  // true when it reaches the target or passes it
    void AdjustPosition(Vector2 position);                     // upright and in its usual size
    void SetDepth(float z);

private:
    static constexpr float DIAGONAL_SHARE = 0.70710677f;  // of a diagonal way on each axis

    Transform& _transform;
    Vector3 _position;
};
