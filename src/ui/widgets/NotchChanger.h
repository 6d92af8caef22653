#pragma once

#include "engine/Component.h"
#include "engine/Math.h"

// Moves its object out of the way of a notch in the screen.
class NotchChanger : public Component {
public:
    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    Vector2 _positionVector;
};
