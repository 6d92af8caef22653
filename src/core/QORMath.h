#pragma once

#include "engine/Math.h"

namespace QORMath {

// Whether two lines cross or touch. Parallel ones don't, nor do two that start at the same point.
bool HasIntersectPoint(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2);

}
