#pragma once

#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

// What a live event does on the board of one stage. The event makes it (EventHooks::MakeStageController) when the stage
// is built, and InGameEventManager owns it until the stage is cleared away.
class InGameEventController : public Object {
public:
    virtual void Init() {}
    virtual void Clear() {}

    // Its steps between two moves, once the board has come to rest.
    virtual bool IsTurn() const { return false; }
    virtual bool IsNextTurn() const { return false; }  // the coming move leads to one, which it has to wait for
    virtual Routine Co_TakeTurn() { co_return; }
};
