#pragma once

#include "engine/objects/ComponentClasses.h"
#include "puzzle/blocks/Block.h"

// Fires along its line when its remote control is charged.
// Not built: remote controls
class RCReceiverBlock : public Block {
public:
    static constexpr float LEVEL_3_EXPLODE_POS_Z = -200;
    int AttackDirection() const { return 0; }  // top 0, right 1, bottom 2, left 3
};

inline const bool knowsRCReceiverBlock = ComponentClasses::Add<RCReceiverBlock>("RCReceiverBlock");
