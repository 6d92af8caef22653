#include "tools/journey/Hand.h"

#include <utility>

#include "engine/Input.h"

void Hand::Tap(Vector2 point) {
    _steps.push_back([point] { Input::Press(point, Input::MOUSE); });
    _steps.push_back([] { Input::Release(Input::MOUSE); });
}

void Hand::Drag(Vector2 from, Vector2 to) {
    constexpr int MOVES = 4;
    _steps.push_back([from] { Input::Press(from, Input::MOUSE); });
    for (int i = 1; i <= MOVES; ++i)
        _steps.push_back([point = from + (to - from) * (float(i) / MOVES)] { Input::MoveTo(point, Input::MOUSE); });
    _steps.push_back([] { Input::Release(Input::MOUSE); });
}

void Hand::Type(std::string text) {
    _steps.push_back([text = std::move(text)] { Input::Type(text); });
}

void Hand::Step() {
    if (_steps.empty()) return;
    _steps.front()();
    _steps.pop_front();
}
