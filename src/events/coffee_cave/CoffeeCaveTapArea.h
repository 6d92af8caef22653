#pragma once

#include "engine/interface/Button.h"

// A button that answers when the finger goes down, for games in which every moment counts.
class CoffeeCaveTapArea : public Button {
public:
    void OnPointerDown(const PointerEvent& event) override {
        Button::OnPointerDown(event);
        if (IsInteractable()) Click();
    }
    void OnPointerClick(const PointerEvent&) override {}
};
