#pragma once

#include "engine/objects/Object.h"

class Block;

// What a box held, in the box's cell but not yet on the board. The stage's records know both by the cell in which the
// box was at home, wherever it has got to since. Null for an unknown type.
Ref<Block> CreatePackageBlock(const Block& box, int type);

// What came out of a box takes its cell and falls on. A colour that stays there may complete a match at once.
void PlacePackageBlock(Block& package, Block& box);
