#pragma once

#include "stage/events/EventBlockDropper.h"

// Brings burritos onto the board after certain moves, out of the team's basket in the corner of the stage.
class InGameBurritoController : public EventBlockDropper {
public:
    void Init();
    void Clear() { ForgetPlan(); }

    bool IsBurritoTurn() const { return IsDropDue(); }
    bool IsNextBurritoTurn() const { return IsDropDueNext(); }
    Routine Co_DoBurrito();
    const RangeData* BurritoRangeData() const { return BlockRange(); }
};
