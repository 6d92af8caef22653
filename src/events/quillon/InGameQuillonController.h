#pragma once

#include <utility>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

class Block;

// Puts the bombs of the quillon event on the board.
// Not built: quillon
class InGameQuillonController : public Object {
public:
    using RangeData = std::vector<std::pair<int, int>>;  // rows and columns away; 999 is a whole line

    void Init() {}
    void Clear() {}

    bool IsQuillonTurn() const { return false; }      // a drop is due
    bool IsNextQuillonTurn() const { return false; }  // the coming move makes one due
    Routine Co_DoQuillon() { co_return; }
    bool HasInitialQuillonBlock() const { return false; }

    void AddQuillonBlock(Block& /*bomb*/) {}
    void RemoveQuillonBlock(Block& /*bomb*/) {}
    int QuillonBlockTurnToRemove() const { return 1; }  // turns from the drop to the blast
    const RangeData* QuillonRangeData() const { return nullptr; }
};
