#include "ui/widgets/FastButton.h"

#include "engine/Time.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(FastButton);

void FastButton::OnPointerDown(const PointerEvent& event) {
    Button::OnPointerDown(event);
    if (!IsInteractable() || Time::real - _lastPress < PAUSE) return;
    _lastPress = Time::real;
    StartRoutine(Co_DelayInvoke(), "Co_DelayInvoke");
}

Routine FastButton::Co_DelayInvoke() {
    co_await NextFrame();
    Click();
}
