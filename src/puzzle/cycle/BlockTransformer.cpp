#include "puzzle/cycle/BlockTransformer.h"

#include "engine/Transform.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"

// How each direction moves a block on both axes, and how far it leans then.
struct SlideStep {
    int x, y;
    float tilt;
};
static constexpr float TILT = 35;                    // degrees
static constexpr SlideStep SLIDE_STEPS[EDirection::COUNT] = {
    {0, 1, 0}, {1, 1, -TILT}, {1, 0, 0}, {1, -1, TILT}, {0, -1, 0}, {-1, -1, -TILT}, {-1, 0, 0}, {-1, 1, TILT},
};

static bool IsStep(int direction) { return direction >= EDirection::START && direction <= EDirection::END; }

Vector2 BlockTransformer::Position() const { return _transform.LocalPosition(); }

void BlockTransformer::UpdateTransform(float distance, int direction) {
    if (!IsStep(direction)) return;
    const SlideStep& step = SLIDE_STEPS[direction];
    if (step.tilt != 0) {
        distance *= DIAGONAL_SHARE;
        _transform.SetLocalRotation(step.tilt);
    }
    const Vector3 position = _transform.LocalPosition();
    _transform.SetLocalPosition({position.x + float(step.x) * distance, position.y + float(step.y) * distance, position.z});
}

bool BlockTransformer::CheckMoveComplete(Vector2 target, int direction) {
    if (!IsStep(direction)) return true;
    const SlideStep& step = SLIDE_STEPS[direction];
    const Vector3 position = _transform.LocalPosition();
    const bool isPast = float(step.x) * (position.x - target.x) >= 0 && float(step.y) * (position.y - target.y) >= 0;
    if (isPast) _transform.SetLocalPosition({target, position.z});
    return isPast;
}

void BlockTransformer::AdjustPosition(int cell) {
    const Vector2 centre = Coordinate::ToBlockPosition(cell);
    AdjustPosition(centre.x, centre.y);
}

void BlockTransformer::AdjustPosition(float x, float y) {
    _transform.SetLocalPosition({x, y, _transform.LocalPosition().z});
    _transform.SetLocalScale(1);
}
