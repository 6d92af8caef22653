#pragma once

#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

// Puts the blocks of the burrito event on the board.
// Not built: burrito
class InGameBurritoController : public Object {
public:
    Routine Co_DoBurrito() { co_return; }
};
