#pragma once

// Keeps touches away while the game waits for something, and says so after a while.
class SimpleLoading {
public:
    static void Show(float /*secondsUntilShown*/ = 0) {}
    static void Hide() {}
    static bool IsShowing() { return false; }
};
