#pragma once

#include "engine/interface/Button.h"
#include "engine/objects/Routine.h"

// A button that acts when the finger comes down, not when it goes up.
class FastButton : public Button {
public:
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent&) override {}

private:
    static constexpr double PAUSE = 0.5;  // real seconds after a press in which no other one counts

    Routine Co_DelayInvoke();

    double _lastPress = -PAUSE;
};
