#include "engine/Isometric.h"

#include <algorithm>

#include "engine/Single.h"

namespace {

// How steeply the ground is looked at.
struct IsometricTilt {
    static constexpr float DIAGONAL = 0.70710678f;  // sine and cosine of the turn by 45 degrees
    static constexpr float FLATTEST = 0.001f;       // seen from the side, a point has no ground below it

    explicit IsometricTilt(float angle = Isometric::DEFAULT_ANGLE)
        : sine(std::max(FLATTEST, std::tan(ToRadians(std::clamp(angle, 0.f, 45.f))))),
          cosine(std::sqrt(std::max(0.f, 1 - sine * sine))) {}

    float sine, cosine;
};

}  // namespace

Vector3 Isometric::ToWorld(Vector3 isoPosition) {
    const auto [sine, cosine] = Single<IsometricTilt>();
    const float away = (isoPosition.x + isoPosition.z) * IsometricTilt::DIAGONAL;
    return {(isoPosition.x - isoPosition.z) * IsometricTilt::DIAGONAL, isoPosition.y * cosine + away * sine,
            away * cosine - isoPosition.y * sine};
}

Vector3 Isometric::FromWorld(Vector3 worldPosition) {
    const auto [sine, cosine] = Single<IsometricTilt>();
    const float away = worldPosition.y * sine + worldPosition.z * cosine;
    return {(away + worldPosition.x) * IsometricTilt::DIAGONAL, worldPosition.y * cosine - worldPosition.z * sine,
            (away - worldPosition.x) * IsometricTilt::DIAGONAL};
}

Vector3 Isometric::GroundBelow(Vector2 worldPoint) {
    const float away = worldPoint.y / Single<IsometricTilt>().sine;
    return {(away + worldPoint.x) * IsometricTilt::DIAGONAL, 0, (away - worldPoint.x) * IsometricTilt::DIAGONAL};
}

void Isometric::SetAngle(float degrees) { Single<IsometricTilt>() = IsometricTilt(degrees); }
