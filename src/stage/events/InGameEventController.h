#pragma once

#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "stage/events/EventBlockPlan.h"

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

    // Its special blocks, by their types. What one hits; null for the usual range.
    virtual const EventBlockPlan::RangeData* RangeOf(int /*blockType*/) const { return nullptr; }
    virtual bool IsCreatable(int /*blockType*/) const { return false; }  // now, in place of a match of four's stripes
};
