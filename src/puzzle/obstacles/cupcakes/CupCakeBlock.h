#pragma once

#include "engine/objects/ComponentClasses.h"
#include "puzzle/blocks/Block.h"

// A cupcake below a cover. The cover goes when blocks beside it do.
// Not built: cupcakes
class CupCakeBlock : public Block {
public:
    void Remove(const RemovalRecord& /*source*/) override { SlideOnThisAndPushBack(0, 0); }
    int HasObstacleAroundAt() const { return -1; }  // the first cell beside it that is not empty
};

inline const bool knowsCupCakeBlock = ComponentClasses::Add<CupCakeBlock>("CupCakeBlock");
