#pragma once

#include "engine/Math.h"

// The isometric view. In its space the ground is the plane of x and z, and y is the height; the world shows that
// space turned by 45 degrees and seen from above. Farther things get a larger world z, so they are drawn behind.
namespace Isometric {

inline constexpr float DEFAULT_ANGLE = 26.565f;  // degrees by which a ground axis rises on the screen

Vector3 ToWorld(Vector3 isoPosition);
Vector3 FromWorld(Vector3 worldPosition);
Vector3 GroundBelow(Vector2 worldPoint);  // the isometric point of height 0 that is shown there

void SetAngle(float degrees);  // objects that were placed before stay where they are

}  // namespace Isometric
