#pragma once

#include "engine/Math.h"
#include "engine/objects/Component.h"

// Moves its object out of the way of a notch in the screen.
class NotchChanger : public Component {
public:
    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    Vector2 _positionVector;
};
