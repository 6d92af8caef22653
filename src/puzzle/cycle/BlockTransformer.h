#pragma once

#include "engine/Math.h"

class Transform;

// Moves a falling block. Its depth stays as it is, or as somebody else sets it meanwhile.
class BlockTransformer {
public:
    explicit BlockTransformer(Transform& block) : _transform(block) {}

    void WarmUp();  // starts where the block is
    Vector2 Position() const { return _position; }
    bool Move(float distance, int direction, Vector2 target);  // true when it reaches the target or passes it
    void AdjustPosition(Vector2 position);                     // upright and in its usual size
    void SetDepth(float z);

private:
    void Place();

    static constexpr float DIAGONAL_SHARE = 0.70710677f;  // of a diagonal way on each axis

    Transform& _transform;
    Vector2 _position;
};
