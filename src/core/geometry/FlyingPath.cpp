/*
 * Works out points on Bezier curves and random control points that bend them. Each curve is a sum
 * of its points, weighted by powers of t and of 1 - t. The wavering flight adds a sideways step to
 * the quadratic curve, which depends on scene time and not on t, while the random helpers pick a
 * side for the bend.
 */
#include "core/geometry/FlyingPath.h"

#include <cmath>
#include <numbers>

#include "engine/Time.h"
#include "engine/objects/Transform.h"
#include "engine/values/Random.h"

namespace {

// The weights add up to 1, so moving all the points moves the curve along. Halfway they are 1/4,
// 1/2 and 1/4: the control point pulls at the curve, which in general doesn't pass through it.
template <class Point> Point QuadraticPoint(Point start, Point control, Point end, float t) {
    const float u = 1 - t;
    return start * (u * u) + control * (2 * t * u) + end * (t * t);
}

}  // namespace

Vector2 FlyingPath::Bezier2(Vector2 start, Vector2 control, Vector2 end, float t) {
    return QuadraticPoint(start, control, end, t);
}

Vector3 FlyingPath::Bezier3(Vector3 start, Vector3 control1, Vector3 control2, Vector3 end, float t) {
    const float u = 1 - t;
    return start * (u * u * u) + control1 * (3 * t * u * u) + control2 * (3 * t * t * u) + end * (t * t * t);
}

Vector2 FlyingPath::Bezier4(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p4, float t) {
    const float u = 1 - t, uu = u * u, tt = t * t;
    return p0 * (uu * uu) + p1 * (4 * t * uu * u) + p2 * (6 * tt * uu) + p3 * (4 * tt * t * u) + p4 * (tt * tt);
}

Vector2 FlyingPath::Bezier5(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p4, Vector2 p5, float t) {
    const float u = 1 - t, uu = u * u, tt = t * t;
    return p0 * (uu * uu * u) + p1 * (5 * t * uu * uu) + p2 * (10 * tt * uu * u) + p3 * (10 * tt * t * uu) +
           p4 * (5 * tt * tt * u) + p5 * (tt * tt * t);
}

Vector3 FlyingPath::Bezier2SineWave(Vector3 start, Vector3 control, Vector3 end, float t, const Transform& flier,
                                    float frequency, float amplitude) {
    // The wave is added to a point on the curve itself, so only its change within this frame counts.
    const double speed = 2 * std::numbers::pi * frequency;
    // At a frequency of 1, a frame from 0 to 0.25 seconds gives 1 - 0, the whole amplitude.
    // Shorter frames give smaller steps, whose sines are close together, hence the doubles.
    const double change = std::sin(speed * Time::scene) - std::sin(speed * (Time::scene - Time::delta));
    return QuadraticPoint(start, control, end, t) + flier.ToWorld().up.Normalized() * (float(change) * amplitude);
}

// Turning keeps the distance, so the result is as far from the end as the start is. From (0, 0) to
// (10, 0), a turn of a quarter circle gives (10, -10). When both points are the same, the length
// is 0 and the result is the end.
Vector2 FlyingPath::GetRandomControlPointWithAngle(Vector2 start, Vector2 end, float minAngle, float maxAngle) {
    const Vector2 line = start - end;
    const float direction = std::atan2(line.y, line.x) + GetRandomRadius(minAngle, maxAngle);
    return end + Vector2{std::cos(direction), std::sin(direction)} * line.Length();
}

// Bounds of 0.5 and 1 give a value from 0.5 to 1 or from -1 to -0.5, so the gap around zero stays
// free.
float FlyingPath::GetRandomRadius(float min, float max) {
    const float radius = Random::Float(min, max);
    return Random::Float(0, 1) < 0.5f ? radius : -radius;
}
