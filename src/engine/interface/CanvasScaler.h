#pragma once

#include "engine/Math.h"
#include "engine/objects/Component.h"

// Scales a canvas so that its design fits the window: match 0 keeps the reference width, 1 the height.
class CanvasScaler : public Component {
public:
    CanvasScaler();
    ~CanvasScaler() override;

    Vector2 reference{1136, 640};
    float match = 1;

    void Describe(Fields& field) override;
};
