#pragma once

#include <atomic>

// The frame loop: what happens in a frame, in which order.
class Engine {
public:
    static constexpr double FRAME = 1.0 / 60;  // seconds

    static void KeepHeapSmall();  // call before any thread is started

    // Frames until the game ends, the player closes the window or so many are over; 0 for no limit. Gives the exit
    // code. A driven clock counts every frame as 1/60 second, however long it takes.
    static int Run(int frames = 0, bool driven = false);

    // One frame of so many seconds. A driven one counts as given, and first waits for the answers to all open
    // requests, so that a game does not depend on the network's speed. It is not shown: Screen draws when asked.
    static void Frame(double seconds, bool driven = false);
    static inline std::atomic<bool> waitsForAnswers = true;  // for tests that let time run meanwhile
    static inline int showsEveryDriven = 0;                  // above 0, one in so many driven frames is still shown

    // Ends every scene and everything that runs, as if the program had just started.
    static void Reset();
};
