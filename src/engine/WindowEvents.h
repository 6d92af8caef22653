#pragma once

#include "engine/Math.h"

// Hears what the system tells the window, and passes it on: hands and keys to Input, focus and the close button to
// Application.
class WindowEvents {
public:
    static void Poll();                // for the frame loop
    static void Wait(double seconds);  // sleeps until a window event comes, and dispatches it

    static bool IsAnyKeyOrButtonHeld();

    // The text field on the window, in pixels from the lower left corner; an input method shows its choices there.
    static void StartTyping(Rect field);
    static void StopTyping();
};
