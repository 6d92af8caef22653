#pragma once

#include "puzzle/blocks/Block.h"

// A cupcake below a cover. The cover goes when blocks beside it do.
class CupCakeBlock : public Block {
public:
    int HasObstacleAroundAt() const { return -1; }                  // the first cell beside it that is not empty
};
