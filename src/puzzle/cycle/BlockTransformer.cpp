/*
 * Steps a block towards a target in one of eight directions. The x and y are kept in _position and
 * written to the transform together with whatever depth it has at that moment. Move adds to
 * _position, so WarmUp or AdjustPosition has to set it first.
 */
#include "puzzle/cycle/BlockTransformer.h"

#include "engine/objects/Transform.h"
#include "puzzle/board/EDirection.h"

// How each direction moves a block on both axes, and how far it leans then.
struct SlideStep {
    float x, y, tilt;
};
static constexpr float TILT = 35;  // degrees
// Indexed by direction, so the rows have to follow the order of EDirection's values.
static constexpr SlideStep SLIDE_STEPS[EDirection::COUNT] = {
    {0, 1, 0}, {1, 1, -TILT}, {1, 0, 0}, {1, -1, TILT}, {0, -1, 0}, {-1, -1, -TILT}, {-1, 0, 0}, {-1, 1, TILT},
};

void BlockTransformer::WarmUp() { _position = _transform.LocalPosition(); }

bool BlockTransformer::Move(float distance, int direction, Vector2 target) {
    // A direction outside the table counts as arrived, and the block stays where it is.
    if (direction < EDirection::START || direction > EDirection::END) return true;
    const SlideStep& step = SLIDE_STEPS[direction];
    if (step.tilt != 0) {
        // Keeps the speed along the slope equal to that of a straight fall: a distance of 10 gives
        // about 7.07 on each axis.
        distance *= DIAGONAL_SHARE;
        _transform.SetLocalRotation(step.tilt);
    }
    _position.x += step.x * distance;
    _position.y += step.y * distance;
    // The sign of the step makes one test serve both ways. Going down to y = 3, a block at 2.5
    // gives -1 * -0.5 = 0.5 and is there; at 3.5 it gives -0.5 and is not. An axis with step 0
    // gives 0 and passes.
    const bool isThere = step.x * (_position.x - target.x) >= 0 && step.y * (_position.y - target.y) >= 0;
    if (isThere) _position = target;
    Place();
    return isThere;
}

void BlockTransformer::AdjustPosition(Vector2 position) {
    _position = position;
    Place();
    _transform.SetLocalScale(1);
}

void BlockTransformer::SetDepth(float z) { _transform.SetLocalPosition({_position, z}); }

void BlockTransformer::Place() { SetDepth(_transform.LocalPosition().z); }
