#pragma once

#include <string>
#include <vector>

#include "engine/Math.h"

enum class ETouchPhase { BEGAN, MOVED, STATIONARY, ENDED, CANCELLED };

// A finger on the screen. Positions are pixels of the window from its lower left corner.
struct Touch {
    int finger = 0;
    Vector2 position, delta;
    ETouchPhase phase = ETouchPhase::BEGAN;
};

enum class EKey { BACK, ENTER, TAB, SPACE, DELETE, BACKSPACE, LEFT, RIGHT, UP, DOWN, HOME, END, F1, F2, F3, F4, F7 };

// What the player's hand did, one state for the whole frame. Nothing gets lost in a slow frame: a press and a release
// that come in one frame are delivered over two, and so are two keys.
class Input {
public:
    static const std::vector<Touch>& Touches();  // fingers only, in the order in which they came
    static inline bool multiTouch = true;        // when false, a second finger is ignored while one is down

    // The mouse, or the first finger.
    static Vector2 PointerPosition();
    static bool PointerPressed();    // went down in this frame
    static bool PointerReleased();   // went up in this frame
    static bool PointerCancelled();  // not by the player's will: the game has lost the focus, say
    static bool PointerHeld();

    static bool KeyPressed(EKey key);  // Escape and the phone's back key are BACK
    static bool AnyHeld();             // a key, a button or a finger
    static float Wheel();

    // A text field takes the keyboard: its place in the window tells an input method where to show its choices.
    static void StartTyping(Rect field);
    static void StopTyping();
    static const std::string& Typed();     // text written in this frame
    static const std::string& Composed();  // letters still being put together, to be shown at the caret

    // What tests and the headless game do in place of a hand. The mouse is a finger with a number of its own.
    static constexpr int MOUSE = -1;
    static void Press(Vector2 position, int finger = 0);
    static void MoveTo(Vector2 position, int finger = 0);
    static void Release(int finger = 0);
    static void Cancel(int finger = 0);  // the system took the finger away
    static void CancelAll();
    static void TurnWheel(float turns);
    static void PressKey(EKey key);
    static void Type(std::string text);
    static void Compose(std::string text);

    static void Step();  // for the frame loop
    static void Reset();
};
