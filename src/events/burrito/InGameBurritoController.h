#pragma once

#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "stage/events/EventBlockPlan.h"

class Block;

// Brings burritos onto the board after certain moves, out of the team's basket in the corner of the stage.
class InGameBurritoController : public Object {
public:
    using RangeData = EventBlockPlan::RangeData;

    void Init();
    void Clear();

    bool IsBurritoTurn() const;      // a drop is due
    bool IsNextBurritoTurn() const;  // the coming move makes one due
    Routine Co_DoBurrito();
    bool HasInitialQuillonBlock() const;  // of its own blocks, in spite of the name
    const RangeData* BurritoRangeData() const { return _plan.range ? &*_plan.range : nullptr; }

private:
    const EventBlockPlan::Drop* NextDrop() const;  // null when all have come
    static Routine Co_ChangeLayer(Ref<Block> target);

    EventBlockPlan _plan;
    size_t _createdCount = 0;  // drops that have come
};
