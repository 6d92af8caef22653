#pragma once

#include "stage/events/EventBlockDropper.h"

// Brings burritos onto the board after certain moves, out of the team's basket in the corner of the stage.
class InGameBurritoController : public EventBlockDropper {
public:
    InGameBurritoController();

    void Init() override;
    void Clear() override { ForgetPlan(); }

    Routine Co_TakeTurn() override { return Co_DoBurrito(); }
    Routine Co_DoBurrito();
};
