#pragma once

#include "engine/Math.h"
#include "engine/objects/Component.h"

// Places its object by a position in isometric space (engine/Isometric.h). Within one sorting order, objects placed
// this way hide those that stand farther away.
class IsoTransform : public Component {
public:
    // The position follows when the object is moved in another way: by its parent, or by a tween of its transform.
    Vector3 Position() const;
    void SetPosition(Vector3 isoPosition);

    Vector3 Size() const { return _size; }
    void SetSize(Vector3 size) { _size = size; }

    void Describe(Fields& field) override;

private:
    Vector3 _size;
    Vector3 _position;  // exactly as it was set; holds while the object is at _placedAt
    Vector3 _placedAt;
};
