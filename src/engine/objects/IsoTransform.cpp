#include "engine/objects/IsoTransform.h"

#include <algorithm>
#include <limits>

#include "engine/Isometric.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(IsoTransform);

Vector3 IsoTransform::Position() const {
    const Vector3 place = transform->Position();
    return place == _placedAt ? _position : Isometric::FromWorld(place);
}

void IsoTransform::SetPosition(Vector3 isoPosition) {
    transform->SetPosition(Isometric::ToWorld(isoPosition));
    _position = isoPosition;
    _placedAt = transform->Position();
}

Ref<IsoTransform> IsoTransform::Raycast(Vector2 worldPoint) {
    Ref<IsoTransform> nearest;
    float nearestDepth = std::numeric_limits<float>::infinity();
    for (const Ref<IsoTransform>& each : GameObject::FindComponents<IsoTransform>()) {
        const auto depth = each->IsEnabled() ? each->DepthOfBoxAt(worldPoint) : std::nullopt;
        if (!depth || *depth >= nearestDepth) continue;
        nearest = each;
        nearestDepth = *depth;
    }
    return nearest;
}

// The ray is inside the box where it is between both faces of all three axes.
std::optional<float> IsoTransform::DepthOfBoxAt(Vector2 worldPoint) const {
    const Vector3 middle = Position() - Isometric::FromWorld(worldPoint), ray = Isometric::FromWorld({0, 0, 1});
    float enters = -std::numeric_limits<float>::infinity(), leaves = -enters;
    for (const auto axis : {&Vector3::x, &Vector3::y, &Vector3::z}) {
        const float depth = middle.*axis / ray.*axis, reach = std::abs(_size.*axis / 2 / ray.*axis);
        enters = std::max(enters, depth - reach);
        leaves = std::min(leaves, depth + reach);
    }
    return enters <= leaves ? std::optional(enters) : std::nullopt;
}

void IsoTransform::Describe(Fields& field) { FIELDS(field, _size); }
