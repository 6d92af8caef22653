#pragma once

#include "engine/Math.h"

class Transform;

// Curves along which things fly, from 0 to 1. Values outside go on beyond the ends.
namespace FlyingPath {

Vector2 Bezier2(Vector2 start, Vector2 control, Vector2 end, float t);
Vector3 Bezier3(Vector3 start, Vector3 control1, Vector3 control2, Vector3 end, float t);
Vector2 Bezier4(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p4, float t);
Vector2 Bezier5(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p4, Vector2 p5, float t);

// Bezier2 for a flight that wavers, so many times a second, along the upward axis of the flier.
Vector3 Bezier2SineWave(Vector3 start, Vector3 control, Vector3 end, float t, const Transform& flier, float frequency,
                        float amplitude);

// Bends a flight to one side or the other: the start, turned about the end by an angle in radians between the two.
Vector2 GetRandomControlPointWithAngle(Vector2 start, Vector2 end, float minAngle, float maxAngle);
float GetRandomRadius(float min, float max);  // to one side or the other: half of them are negative

}  // namespace FlyingPath
