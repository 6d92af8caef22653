#pragma once

#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "core/ObserverManager.h"
#include "engine/objects/Routine.h"

class Block;
class Json;
class QuillonBlock;

// Quillon throws his bombs: at turns that a setting names, so many at a time. Each goes off some turns later.
//
//   "ingame_quillon_block_data": {"active_turn": {"used_turn_base": "0:3,6:2", "remain_turn_base": "5:1"},
//                                 "bomb_turn_count": 2, "range": "-1:0,0:0,0:999"}
//
// Three bombs when the stage opens, two after six turns, one when five turns are left. The range lists the cells that a
// bomb hits, by rows down and columns to the right of it; 999 is a whole line.
class InGameQuillonController : public Object, public IHashReceiver {
public:
    using RangeData = std::vector<std::pair<int, int>>;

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
    const RangeData* QuillonRangeData() const { return _quillonBlockRange ? &*_quillonBlockRange : nullptr; }

private:
    static constexpr float SECONDS_TO_THROW = 0.8f, SECONDS_BETWEEN_BOMBS = 0.15f, SECONDS_OF_DROP = 0.5f;

    bool SetQuillonData();
    void AddTurns(const Json& list, bool isUsedTurn);
    std::optional<int> NextTurn() const;

    std::vector<int> _quillonActiveTurns;  // the turns left at each drop, the largest first
    std::map<int, int> _quillonBlockActiveTurnAndCount;
    int _quillonCreatedCount = 0;  // drops that are over
    int _quillonBlockTurnToRemove = 1;
    std::optional<RangeData> _quillonBlockRange;
    std::vector<Ref<QuillonBlock>> _quillonBlocks;
};
