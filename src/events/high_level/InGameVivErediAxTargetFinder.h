#pragma once

#include <vector>

// Chooses the cells for Quenby's hammers: goals and obstacles first, never a special block.
class InGameVivErediAxTargetFinder {
public:
    std::vector<int> Find(int count) const;  // all different; fewer on a board without enough

private:
    static bool CheckTargetValid(int cell);
};
