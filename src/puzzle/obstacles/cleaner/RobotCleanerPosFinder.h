#pragma once

#include <vector>

// Chooses the cells for new robot cleaners, and for what Tamsin throws.
// Not built: the robot cleaner (its predefined cells, and forgetting the cells that were chosen)
class RobotCleanerPosFinder {
public:
    void Init(bool isIncludePredefined, bool isIncludeForidden);
    int GetAttackTarget();  // plain blocks first, then special ones, then empty cells; none twice; -1 for no room

private:
    bool IsFree(int cell) const;

    std::vector<int> _excluded;
};
