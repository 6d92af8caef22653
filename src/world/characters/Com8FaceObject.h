#pragma once

#include "engine/objects/Component.h"

// Tells in which of eight directions its object has moved since it was made: 0 is up, 2 right, 7 up and left.
class Com8FaceObject : public Component {
public:
    int Direction() const {
        const Vector2 way = Vector2(transform->Position()) - _origin;
        return DegreesToDirection(ToDegrees(std::atan2(way.x, way.y)));
    }

    // Clockwise from the top, from -360 on.
    static int DegreesToDirection(float degrees) { return int((degrees + 360 + 22.5f) / 45) % 8; }

protected:
    void Awake() override { _origin = transform->Position(); }

private:
    Vector2 _origin;
};
