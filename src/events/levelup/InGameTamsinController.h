#pragma once

#include "stage/events/InGameEventController.h"

// Tamsin drops her items onto the board, once in a stage. InGameItemManager knows when, and which.
class InGameTamsinController : public InGameEventController {
public:
    bool IsTurn() const override;
    bool IsNextTurn() const override;
    Routine Co_TakeTurn() override;

private:
    bool _hasActed = false;
};
