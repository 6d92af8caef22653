#pragma once

#include <vector>

#include "core/listeners/ObserverManager.h"
#include "stage/events/EventBlockDropper.h"

class QuillonBlock;

// Quillon throws his bombs after the moves that the setting "ingame_quillon_block_data" names. Each goes off
// "bomb_turn_count" turns later; the rest of the setting is an EventBlockPlan.
class InGameQuillonController : public EventBlockDropper, public IHashReceiver {
public:
    InGameQuillonController();
    static InGameQuillonController* InStage();  // null when Quillon doesn't act in it

    void Init() override;
    void Clear() override;

    Routine Co_TakeTurn() override { return Co_DoQuillon(); }
    Routine Co_DoQuillon();
    int QuillonBlockTurnToRemove() const { return _quillonBlockTurnToRemove; }  // turns from the drop to the blast

    // The bombs that wait for their turn.
    void AddQuillonBlock(Block& inBlock);
    void RemoveQuillonBlock(const Block& inBlock);
    void ReceiveEvent(EObserverEventKey inEventKey, const Parameters& inParam) override;

private:
    int _quillonBlockTurnToRemove = 1;
    std::vector<Ref<QuillonBlock>> _quillonBlocks;
};
