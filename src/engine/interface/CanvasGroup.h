#pragma once

#include "engine/objects/Component.h"

// Fades all that is drawn below it together, and opens or closes its controls to input.
class CanvasGroup : public Component {
public:
    float alpha = 1;
    bool interactable = true;   // buttons and fields below answer
    bool blocksTouches = true;  // controls below are hit at all

    EDrawn Drawn() const override { return EDrawn::GROUP; }
    void Describe(Fields& field) override;
};
