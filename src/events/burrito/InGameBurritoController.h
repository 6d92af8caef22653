#pragma once

#include <utility>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

// Puts the blocks of the burrito event on the board.
// Not built: burrito
class InGameBurritoController : public Object {
public:
    using RangeData = std::vector<std::pair<int, int>>;  // rows and columns away; 999 is a whole line

    void Init() {}
    void Clear() {}

    bool IsBurritoTurn() const { return false; }      // a drop is due
    bool IsNextBurritoTurn() const { return false; }  // the coming move makes one due
    Routine Co_DoBurrito() { co_return; }
    bool HasInitialQuillonBlock() const { return false; }  // of its own blocks, in spite of the name
    const RangeData* BurritoRangeData() const { return nullptr; }
};
