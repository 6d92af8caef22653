#pragma once

#include <functional>

#include "engine/interface/Selectable.h"

// A click is a press and a release over the control; it runs after the finger is up.
class Button : public Selectable, public IPointerClick {
public:
    std::function<void()> onClick;  // besides the screen's OnButtonEvent

    virtual void Click();
    void OnPointerClick(const PointerEvent&) override;
};
