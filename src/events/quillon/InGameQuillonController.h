#pragma once

#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

// Puts the blocks of the quillon event on the board.
// Not built: quillon
class InGameQuillonController : public Object {
public:
    Routine Co_DoQuillon() { co_return; }
};
