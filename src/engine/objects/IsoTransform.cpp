/*
 * Keeps the isometric position exactly as set, and converts the world position back only after
 * something else has moved the object.
 */
#include "engine/objects/IsoTransform.h"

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
    // Read back, because Position() compares with what the transform returns.
    _placedAt = transform->Position();
}

void IsoTransform::Describe(Fields& field) { FIELDS(field, _size); }
