#pragma once

#include <deque>
#include <functional>
#include <string>

#include "engine/Math.h"

// A finger that the program moves over the window, through Input like a real one. A gesture takes a few frames.
class Hand {
public:
    void Tap(Vector2 point);
    void Drag(Vector2 from, Vector2 to);
    void Type(std::string text);  // into the field that was tapped
    void Play(Vector2 from, Vector2 to) { from == to ? Tap(from) : Drag(from, to); }

    bool IsBusy() const { return !_steps.empty(); }
    void Step();  // once a frame

private:
    std::deque<std::function<void()>> _steps;
};
