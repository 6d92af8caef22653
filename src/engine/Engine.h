#pragma once

// The frame loop: what happens in a frame, in which order.
class Engine {
public:
    // One frame of so many seconds. A driven frame (tests, headless play) counts as given.
    static void Frame(double seconds, bool driven = false);

    // Ends every scene and everything that runs, as if the program had just started.
    static void Reset();
};
