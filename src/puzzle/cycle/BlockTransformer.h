#pragma once

#include "engine/Math.h"

class Transform;

// Moves a falling block. Its depth stays as it is.
class BlockTransformer {
public:
    explicit BlockTransformer(Transform& block) : _transform(block) {}

    Vector2 Position() const;
    void UpdateTransform(float distance, int direction);     // tilts the block on a diagonal
    bool CheckMoveComplete(Vector2 target, int direction);   // puts the block on the target when it has passed it
    void AdjustPosition(int cell);
    void AdjustPosition(float x, float y);

private:
    static constexpr float DIAGONAL_SHARE = 0.70710677f;     // of a diagonal way on each axis

    Transform& _transform;
};
