/*
 * Tests whether two line segments meet.
 */
#include "core/QORMath.h"

bool QORMath::HasIntersectPoint(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2) {
    const Vector2 a = a2 - a1, b = b2 - b1, between = a1 - b1;
    const float turn = a.x * b.y - a.y * b.x;
    if (turn == 0 || between == Vector2{}) return false;
    // Shares of each segment up to the crossing: (0,0)-(2,2) and (0,2)-(2,0) give 0.5 and 0.5.
    const float alongA = (b.x * between.y - b.y * between.x) / turn;
    const float alongB = (a.x * between.y - a.y * between.x) / turn;
    return alongA >= 0 && alongA <= 1 && alongB >= 0 && alongB <= 1;
}
