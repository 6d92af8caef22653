#pragma once

#include <functional>
#include <optional>

#include "data/statics/Setting.h"
#include "stage/events/EventBlockPlan.h"
#include "stage/events/InGameEventController.h"

class Block;

// An event that drops its blocks onto the board after certain moves, as a setting plans it.
class EventBlockDropper : public InGameEventController {
public:
    using RangeData = EventBlockPlan::RangeData;

    explicit EventBlockDropper(int blockType) : _blockType(blockType) {}

    bool IsTurn() const final;
    bool IsNextTurn() const final;
    bool DropsBeforeFirstMove() const;
    const RangeData* RangeOf(int blockType) const final { return blockType == _blockType ? BlockRange() : nullptr; }
    const RangeData* BlockRange() const { return _plan.range ? &*_plan.range : nullptr; }

protected:
    // The stage begins with so many turns. False when the setting has no plan.
    bool ReadPlan(Setting<const char*> setting, int turnCount);
    void ForgetPlan() { _plan = {}; }

    bool HasNextDrop() const { return _dropCount < _plan.drops.size(); }
    // Takes the next drop out of the plan, before its character begins: the board may rest once more meanwhile, and
    // nobody shall make it twice.
    struct DueDrop {
        int number, count;  // of the drop in this stage, from 1; of its blocks
    };
    std::optional<DueDrop> TakeDrop();  // none after the last one
    // Puts its blocks onto the board one by one, and shakes it.
    Routine Co_Drop(DueDrop drop, std::function<void(Ref<Block> landed)> onLanded) const;

private:
    int _blockType;
    EventBlockPlan _plan;
    size_t _dropCount = 0;  // that have begun
};
