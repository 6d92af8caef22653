#pragma once

#include <vector>

#include "core/ObserverManager.h"
#include "engine/objects/Routine.h"
#include "stage/events/EventBlockPlan.h"

class Block;
class QuillonBlock;

// Quillon throws his bombs after the moves that the setting "ingame_quillon_block_data" names. Each goes off
// "bomb_turn_count" turns later; the rest of the setting is an EventBlockPlan.
class InGameQuillonController : public Object, public IHashReceiver {
public:
    using RangeData = EventBlockPlan::RangeData;

    void Init();
    void Clear();

    bool IsQuillonTurn() const;      // a drop is due
    bool IsNextQuillonTurn() const;  // the coming move makes one due
    Routine Co_DoQuillon();
    bool HasInitialQuillonBlock() const;  // the first drop comes before the first move

    // The bombs that wait for their turn.
    void AddQuillonBlock(Block& inBlock);
    void RemoveQuillonBlock(const Block& inBlock);
    void ReceiveEvent(EObserverEventKey inEventKey, const Parameters& inParam) override;

    int QuillonBlockTurnToRemove() const { return _quillonBlockTurnToRemove; }  // turns from the drop to the blast
    const RangeData* QuillonRangeData() const { return _plan.range ? &*_plan.range : nullptr; }

private:
    static constexpr float SECONDS_TO_THROW = 0.8f, SECONDS_BETWEEN_BOMBS = 0.15f, SECONDS_OF_DROP = 0.5f;

    bool SetQuillonData();
    const EventBlockPlan::Drop* NextDrop() const;  // null when all have come

    EventBlockPlan _plan;
    size_t _quillonCreatedCount = 0;  // drops that are over
    int _quillonBlockTurnToRemove = 1;
    std::vector<Ref<QuillonBlock>> _quillonBlocks;
};
