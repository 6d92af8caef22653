#pragma once

#include <optional>

#include "engine/Math.h"
#include "engine/objects/Component.h"

// Places its object by a position in isometric space (engine/Isometric.h). Within one sorting order, objects placed
// this way hide those that stand farther away.
class IsoTransform : public Component {
public:
    // The position follows when the object is moved in another way: by its parent, or by a tween of its transform.
    Vector3 Position() const;
    void SetPosition(Vector3 isoPosition);

    // A box around the position. Only Raycast looks at it.
    Vector3 Size() const { return _size; }
    void SetSize(Vector3 size) { _size = size; }

    // The nearest enabled object whose box is shown at a point of the world, or null. Visits the whole scene.
    static Ref<IsoTransform> Raycast(Vector2 worldPoint);

    void Describe(Fields& field) override;

private:
    std::optional<float> DepthOfBoxAt(Vector2 worldPoint) const;

    Vector3 _size;
    Vector3 _position;  // exactly as it was set; holds while the object is at _placedAt
    Vector3 _placedAt;
};
