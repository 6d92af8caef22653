#pragma once

// The parts of the stage's display that a tutorial can point at, numbered like cells.
// Not built: tutorials
class InGameTutorialUIMask {
public:
    static constexpr int ITEM_AX = 10003;
};
