#pragma once

#include "engine/objects/ComponentClasses.h"
#include "puzzle/blocks/Block.h"

class TramTowingTractor;

// A car of a tram.
// Not built: trams
class TramBlock : public Block {
public:
    TramTowingTractor* Tractor() const { return nullptr; }
    int MovingIndex() const { return -1; }  // the cell into which it moves
};

inline const bool knowsTramBlock = ComponentClasses::Add<TramBlock>("TramBlock");
