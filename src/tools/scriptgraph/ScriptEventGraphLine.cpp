/*
 * Lays a rectangle between two points by moving, stretching and turning it.
 */
#include "tools/scriptgraph/ScriptEventGraphLine.h"

#include <cmath>

#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(ScriptEventGraphLine);

void ScriptEventGraphLine::SetPositions(Vector2 from, Vector2 to) {
    RectTransform& place = *GetComponent<RectTransform>();
    // From (60, -50) to (60, -130) gives the centre (60, -90), length 80 and -90 degrees.
    const Vector2 way = to - from;
    place.SetAnchoredPosition((from + to) / 2);
    place.SetSize({way.Length(), place.Size().y});
    transform->SetLocalRotation(ToDegrees(std::atan2(way.y, way.x)));
}
