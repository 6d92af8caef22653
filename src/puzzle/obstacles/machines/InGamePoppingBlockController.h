#pragma once

#include <functional>
#include <vector>

#include "engine/Math.h"
#include "puzzle/InGameControllerBaseMono.h"

class Block;

// Throws blocks out of machines and books onto the board.
// Not built: throwing blocks onto the board
class InGamePoppingBlockController : public InGameControllerBaseMono {
public:
    // Up to so many cells on which a block of the type may land.
    std::vector<int> GetTargetIndice(int /*blockType*/, int /*count*/, const std::vector<int>& /*possible*/,
                                     const std::vector<int>& /*excluded*/) const {
        return {};
    }

    void Jump(Block& /*block*/, Vector3 /*to*/, float /*height*/, float /*seconds*/, std::function<void()> onLanded) {
        if (onLanded) onLanded();
    }
    void Jump(Block& /*block*/, int /*cell*/, float /*seconds*/, std::function<void()> onLanded) {
        if (onLanded) onLanded();
    }
};
