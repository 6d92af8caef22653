#pragma once

#include <vector>

#include "puzzle/obstacles/cross/CrossBlockTargetPriority.h"

// Chooses the cells that cross blocks fly to: goals of the stage first, then what stands in the way, then anything.
// Each flight claims its cell, so that a volley spreads over the board.
class CrossBlockTargetFinder {
public:
    CrossBlockTargetFinder();

    // There is always one. What stands beside a cross block that goes off is cleared by itself. Paint on the block's
    // own cell makes coloured blocks worth a hit on a stage that collects paint.
    CrossBlockTargetInfo GetAttackTarget(bool hasPaint, const std::vector<int>& adjacentRemovingIndice = {});
    bool IsAttackableTarget(int index) const;

    void RemoveCurrentTarget(int index);  // a flight has arrived
    void ClearCurrentTarget();            // the volley is over

private:
    class Search;

    bool IsClaimed(int index) const { return _claims[size_t(index)] > 0; }

    std::vector<int> _claims;  // flights to each cell
};
