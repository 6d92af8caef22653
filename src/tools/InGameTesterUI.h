#pragma once

// The screen on which developers choose a stage to try.
// Not built: the stage tester
class InGameTesterUI {
public:
    static inline bool LOAD_TUTO_FROM_LOCAL = false;  // the built-in tutorials, in the place of the server's
};
