#pragma once

#include <optional>

#include "engine/Math.h"

namespace QORMath {

// Whether two lines cross or touch. Parallel ones don't, nor do two that start at the same point.
bool HasIntersectPoint(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2);
std::optional<Vector2> GetIntersectPoint(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2);

// Whether a value lies between two bounds, given in any order.
bool CheckInnerValue(double value, double bound1, double bound2, bool includesMin = true, bool includesMax = true);

}  // namespace QORMath
