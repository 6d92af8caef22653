#include "ui/widgets/ClickPressed.h"

#include <algorithm>

#include "engine/Input.h"
#include "engine/Time.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(ClickPressed);

void ClickPressed::OnPointerDown(const PointerEvent&) {
    _isHeld = true;
    _pressTime = 0;
    _pressTimeLimit = PRESS_START_TIME;
    _point = _startPoint;
    _clickCount = 0;
    Report();
}

void ClickPressed::Report() {
    const auto call = _type == EType::up ? OnPointUp : _type == EType::down ? OnPointDown : nullptr;
    if (call) call(_point);
}

void ClickPressed::Update() {
    if (!_isHeld || !Input::AnyHeld()) return;
    _pressTime += float(Time::delta);
    if (!Time::Reached(_pressTime, _pressTimeLimit)) return;
    _pressTime = 0;
    _pressTimeLimit = std::max(PRESS_SHORTEST_TIME, _pressTimeLimit - PRESS_TIME_STEP);
    if (const auto animator = GetComponent<Animator>(); animator && _type != EType::none) animator->Play("Pressed");
    Report();
    if (++_clickCount < CLICKS_PER_POINT) return;
    _clickCount = 0;
    _point += _startPoint;
}

void ClickPressed::Describe(Fields& field) { FIELDS(field, _type, _startPoint); }
