#pragma once

#include <optional>
#include <vector>

#include "engine/Input.h"
#include "engine/Math.h"

// A finger that is down, or the mouse with its button held, which counts as finger 0.
struct WrappedTouch {
    Vector3 Position;  // pixels of the window
    int FingerId = 0;

    static WrappedTouch FromTouch(const Touch& touch) { return {touch.position, touch.finger}; }
};

// The player's hand, whether it uses fingers or a mouse.
class TouchUtil {
public:
    static int TouchCount();  // fingers that are down
    static bool IsTouching() { return TouchCount() > 0; }
    static std::optional<WrappedTouch> GetTouch0();  // the one that came first
    static std::vector<Touch> ActiveTouches();       // without the mouse, and without those that have just gone

    static Vector2 AverageTouchPos();  // the fingers that have just gone included
    static Vector2 GetAverageTouchPosFromInputTouches();

    // In widths and heights of the window, so that gestures are alike on all of them.
    static float GetDistance(Vector2 a, Vector2 b);
};
