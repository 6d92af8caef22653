#pragma once

#include "puzzle/obstacles/cross/CrossBlock.h"

// What a point attacker releases. It flies and hits like a cross block.
class PointAttackChildBlock : public CrossBlock {
public:
    void Animate(int animationType) override;
};
