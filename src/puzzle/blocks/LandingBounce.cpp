/*
 * Animates the picture of a landed block by curves and puts it back afterwards. Co_Play advances
 * the motion frame by frame and lets Show pose the picture; Rest then clears rotation, scale and
 * position, so the next motion starts from a neutral picture.
 */
#include "puzzle/blocks/LandingBounce.h"

#include "engine/Time.h"
#include "engine/objects/Transform.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/board/EDirection.h"

namespace {

constexpr float BOUNCE_SECONDS = GameConfig::BLOCK_CUTSION_TIME;
constexpr float SWING_RADIUS = 28;  // the block hangs on a point so far above it

// Wider while it is low.
Curve SquashCurve(float low, float high) {
    // Both ends are 1, so the picture starts and finishes at its normal size. With low 1 and high
    // -0.5 it is first stretched by the full BLOCK_CUTSION_SCALE, then shrunk by half of it.
    Curve curve = Curve::EaseInOut(0, 1, BOUNCE_SECONDS, 1);
    curve.Add(0.125f * BOUNCE_SECONDS, 1 + low * GameConfig::BLOCK_CUTSION_SCALE);
    curve.Add(BOUNCE_SECONDS / 2.8f, 1 + high * GameConfig::BLOCK_CUTSION_SCALE);
    return curve;
}

}  // namespace

// The four heights sit at 0.125, about 0.36, 0.625 and about 0.71 of BOUNCE_SECONDS, between a
// zero at the start and one at the end.
LandingBounce::LandingBounce(const std::array<float, 4>& heights) : _offset(Curve::EaseInOut(0, 0, BOUNCE_SECONDS, 0)) {
    _offset.Add(0.125f * BOUNCE_SECONDS, heights[0]);
    _offset.Add(BOUNCE_SECONDS / 2.8f, heights[1]);
    _offset.Add(BOUNCE_SECONDS / 1.6f, heights[2]);
    _offset.Add(BOUNCE_SECONDS / 1.4f, heights[3]);
}

void LandingBounce::Show(Transform& picture, int direction, float moment) const {
    static const Curve width = SquashCurve(1, -0.5f), height = SquashCurve(-0.5f, 1);
    const float offset = _offset.At(moment);
    const Vector3 position = picture.LocalPosition();
    // After a slope the offset is an angle. At 10 degrees BOTTOM_RIGHT puts x at about -4.9 and y
    // at about -0.4; BOTTOM_LEFT mirrors x and the rotation.
    if (direction == EDirection::BOTTOM_RIGHT || direction == EDirection::BOTTOM_LEFT) {
        const float angle = direction == EDirection::BOTTOM_RIGHT ? offset : -offset;
        picture.SetLocalRotation(angle);
        picture.SetLocalPosition(
            {-std::sin(ToRadians(angle)) * SWING_RADIUS, (std::cos(ToRadians(angle)) - 1) * SWING_RADIUS, position.z});
    } else {
        picture.SetLocalPosition({position.x, offset, position.z});
        picture.SetLocalScale({width.At(moment), height.At(moment), picture.LocalScale().z});
    }
}

Routine LandingBounce::Co_Play(const LandingBounce* bounce, Ref<Transform> picture, int direction) {
    co_await NextFrame();
    // The picture is tested again after each wait, since it can be destroyed between frames. The
    // last step may carry passed beyond 1, and Rest settles the exact end.
    for (float passed = 0; passed <= 1 && picture; co_await NextFrame()) {
        passed += float(Time::smooth) / BOUNCE_SECONDS;
        bounce->Show(*picture, direction, passed);
    }
    if (picture) Rest(*picture);
}

void LandingBounce::Rest(Transform& picture) {
    picture.SetLocalRotation(0);
    picture.SetLocalScale(1);
    picture.SetLocalPosition({});
}
