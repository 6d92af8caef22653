#include "ui/input/QorTouchManager.h"

#include <algorithm>

#include "engine/Guard.h"

void QorTouchManager::Awake() {
    Input::multiTouch = true;
    Update();
}

void QorTouchManager::Update() {
    const bool followsPointer = !isMultiTouch || (Input::Touches().empty() && Input::PointerHeld());
    for (auto& touches : _touches) touches.clear();
    for (const Touch& touch : followsPointer ? FollowPointer() : Input::Touches())
        _touches[size_t(touch.phase)].push_back(touch);

    for (size_t phase = 0; phase < _touches.size(); ++phase) {
        if (_touches[phase].empty()) continue;
        for (const auto& callback : std::vector(_callbacks))
            if (callback) Guarded(*this, "touches", [&] { callback->OnTouches(ETouchPhase(phase), _touches[phase]); });
    }
}

std::vector<Touch> QorTouchManager::FollowPointer() {
    Touch touch;
    touch.position = Input::PointerPosition();
    if (Input::PointerPressed()) {
        _touchPos = touch.position;
        return {touch};
    }
    touch.delta = touch.position - _touchPos;
    if (Input::PointerReleased()) {
        touch.phase = ETouchPhase::ENDED;
        return {touch};
    }
    if (!Input::PointerHeld()) return {};
    touch.phase = touch.delta == Vector2() ? ETouchPhase::STATIONARY : ETouchPhase::MOVED;
    _touchPos = touch.position;
    return {touch};
}

void QorTouchManager::AddCallback(TouchDelegate& callback) { _callbacks.push_back(&callback); }

void QorTouchManager::RemoveCallback(const TouchDelegate& callback) {
    const auto last = std::find(_callbacks.rbegin(), _callbacks.rend(), &callback);
    if (last != _callbacks.rend()) _callbacks.erase(std::next(last).base());
}
