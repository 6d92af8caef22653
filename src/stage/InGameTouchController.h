#pragma once

#include "stage/InGameControllerBaseMono.h"

class Block;

// Turns the player's finger into swaps, taps and shots of the robot cleaner.
class InGameTouchController : public InGameControllerBaseMono {
public:
    bool IsTouchable() const { return _isTouchable; }
    void SetIsTouchable(bool touchable) { _isTouchable = touchable; }

    void ClearTouch() {}
    void ClearDraggingCleaner(Block& /*cleaner*/) {}         // it was removed or has begun to fall
    void ClearCleanerData() {}
    bool TouchBlockRequiredNextTurn() const { return false; }

private:
    bool _isTouchable = false;
};
