#pragma once

#include <vector>

#include "puzzle/obstacles/cross/CrossBlockTargetPriority.h"

// Chooses the cells that cross blocks fly to: goals of the stage first, then what stands in the way, then anything. Each
// flight claims its cell, so that a volley spreads over the board.
class CrossBlockTargetFinder {
public:
    // There is always one. The neighbours of a cross block that goes off are cleared by itself.
    CrossBlockTargetInfo GetAttackTarget(bool hasPaint, const std::vector<int>& adjacentRemovingIndice = {});
    bool IsAttackableTarget(int index) const;

    void RemoveCurrentTarget(int index);           // a flight has arrived
    void ClearCurrentTarget();                     // the volley is over

private:
    std::vector<int> _claims;                      // how many each cell has
};
