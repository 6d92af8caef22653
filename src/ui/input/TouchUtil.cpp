#include "ui/input/TouchUtil.h"

#include "engine/drawing/Screen.h"

static bool IsMouseAlone() { return Input::Touches().empty() && Input::PointerHeld(); }

std::vector<Touch> TouchUtil::ActiveTouches() {
    std::vector<Touch> active;
    for (const Touch& touch : Input::Touches())
        if (touch.phase < ETouchPhase::ENDED) active.push_back(touch);
    return active;
}

int TouchUtil::TouchCount() { return IsMouseAlone() ? 1 : int(ActiveTouches().size()); }

std::optional<WrappedTouch> TouchUtil::GetTouch0() {
    if (IsMouseAlone()) return WrappedTouch{Input::PointerPosition(), 0};
    const auto touches = ActiveTouches();
    if (touches.empty()) return std::nullopt;
    return WrappedTouch::FromTouch(touches.front());
}

Vector2 TouchUtil::AverageTouchPos() {
    return IsMouseAlone() ? Input::PointerPosition() : GetAverageTouchPosFromInputTouches();
}

Vector2 TouchUtil::GetAverageTouchPosFromInputTouches() {
    Vector2 sum;
    for (const Touch& touch : Input::Touches()) sum += touch.position;
    return Input::Touches().empty() ? sum : sum / float(Input::Touches().size());
}

float TouchUtil::GetDistance(Vector2 a, Vector2 b) {
    return Vector2((a.x - b.x) / float(Screen::Width()), (a.y - b.y) / float(Screen::Height())).Length();
}
