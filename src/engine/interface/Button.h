#pragma once

#include <functional>

#include "engine/interface/Selectable.h"

// On the object of a button: decides whether the player's click counts.
class IClickJudge {
public:
    virtual ~IClickJudge() = default;
    virtual bool Counts(const PointerEvent& click) const = 0;
};

// A click is a press and a release over the control; it runs after the finger is up.
class Button : public Selectable, public IPointerClick {
public:
    std::function<void()> onClick;  // besides the screen's OnButtonEvent

    virtual void Click();
    void OnPointerClick(const PointerEvent&) override;
};
