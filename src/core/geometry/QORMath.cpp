/*
 * Finds where two line segments cross by solving for the share of each at which they meet, and
 * tests numbers against a range.
 */
#include "core/geometry/QORMath.h"

#include <algorithm>

bool QORMath::HasIntersectPoint(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2) {
    return GetIntersectPoint(a1, a2, b1, b2).has_value();
}

std::optional<Vector2> QORMath::GetIntersectPoint(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2) {
    const Vector2 a = a2 - a1, b = b2 - b1, between = a1 - b1;
    const float turn = a.x * b.y - a.y * b.x;
    if (turn == 0 || between == Vector2{}) return std::nullopt;
    // For (0, 0)-(2, 2) and (0, 2)-(2, 0) the turn is -8 and both shares are 0.5, which gives (1,
    // 1). A share outside 0 to 1 means that the crossing lies beyond the end of a segment.
    const float alongA = (b.x * between.y - b.y * between.x) / turn;
    const float alongB = (a.x * between.y - a.y * between.x) / turn;
    const bool cross = alongA >= 0 && alongA <= 1 && alongB >= 0 && alongB <= 1;
    return cross ? std::optional(a1 + a * alongA) : std::nullopt;
}

bool QORMath::CheckInnerValue(double value, double bound1, double bound2, bool includesMin, bool includesMax) {
    // With equal bounds a value passes only if both ends are included.
    const auto [min, max] = std::minmax({bound1, bound2});
    return (includesMin ? value >= min : value > min) && (includesMax ? value <= max : value < max);
}
