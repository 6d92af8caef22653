#pragma once

#include "engine/objects/ComponentClasses.h"
#include "puzzle/blocks/Block.h"

// A book that opens when it is hit and throws its papers onto the board.
// Not built: books
class BookBlock : public Block {
public:
    void Remove(const RemovalRecord& /*source*/) override { SlideOnThisAndPushBack(0, 0); }
    bool IsUnfoldable() const { return false; }  // there is room to open it
    int CoverDirection() const { return 0; }     // the side to which it opens: top 0, right 1 ...
};

inline const bool knowsBookBlock = ComponentClasses::Add<BookBlock>("BookBlock");
