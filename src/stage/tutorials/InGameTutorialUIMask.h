#pragma once

// The parts of the stage's display that a tutorial can point at, numbered like cells.
class InGameTutorialUIMask {
public:
    static constexpr int MISSION_ITEM = 10001;  // the goals, with the moves above them
    static constexpr int CLEANER_UI = 10002;
    static constexpr int ITEM_AX = 10003;
};
