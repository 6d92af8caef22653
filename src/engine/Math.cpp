/*
 * Inverts matrices of three axes and an origin, and converts between them and angles in degrees.
 * Rotation turns about z first, then x, then y, and Angles undoes that order, so the two must
 * change together.
 */
#include "engine/Math.h"

#include <algorithm>

namespace {

constexpr Vector3 Cross(Vector3 a, Vector3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

constexpr float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

}  // namespace

Matrix Matrix::Inverse() const {
    Vector3 r = Cross(up, forward), u = Cross(forward, right), f = Cross(right, up);  // rows, times the volume
    float volume = Dot(right, r);
    Matrix inverse;
    // A tiny volume can be above 0 while 1 / volume overflows, so that case is treated as flat
    // too.
    if (volume != 0 && std::isfinite(1 / volume)) {
        r = r / volume, u = u / volume, f = f / volume;
    } else {
        // Flattened: each axis by itself, a flat one gives 0.
        auto alone = [](Vector3 axis) {
            // An axis (2, 0, 0) gives (0.5, 0, 0).
            float square = Dot(axis, axis);
            return square > 0 ? axis / square : Vector3();
        };
        r = alone(right), u = alone(up), f = alone(forward);
    }
    inverse.right = {r.x, u.x, f.x};
    inverse.up = {r.y, u.y, f.y};
    inverse.forward = {r.z, u.z, f.z};
    // Direction uses the three axes, so they must be set before this.
    inverse.origin = -inverse.Direction(origin);
    return inverse;
}

Matrix Matrix::Rotation(Vector3 degrees) {
    float sz = std::sin(ToRadians(degrees.z)), cz = std::cos(ToRadians(degrees.z));
    if (degrees.x == 0 && degrees.y == 0) return {{cz, sz, 0}, {-sz, cz, 0}, {0, 0, 1}, {}};
    float sx = std::sin(ToRadians(degrees.x)), cx = std::cos(ToRadians(degrees.x));
    float sy = std::sin(ToRadians(degrees.y)), cy = std::cos(ToRadians(degrees.y));
    return {{cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz},
            {-cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz},
            {sy * cx, -sx, cy * cx},
            {}};
}

Vector3 Matrix::Angles() const {
    auto angle = [](float y, float x) {
        float degrees = ToDegrees(std::atan2(y, x));
        return degrees < 0 ? degrees + 360 : degrees;
    };
    // Rounding can push the sine past 1, which would make the root NaN.
    float sx = std::clamp(-forward.y, -1.0f, 1.0f), cx = std::sqrt(1 - sx * sx);
    // Here y and z turn about the same line, so y takes the whole turn.
    if (cx < 1e-4f) return {angle(sx, cx), angle(-right.z, right.x), 0};  // looking straight up or down
    return {angle(sx, cx), angle(forward.x, forward.z), angle(right.y, up.y)};
}
