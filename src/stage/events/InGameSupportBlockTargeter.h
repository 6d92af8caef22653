#pragma once

#include <vector>

// Chooses the cells on which events and timed items put their blocks: plain ones, and empty ones if those are too few.
class InGameSupportBlockTargeter {
public:
    std::vector<int> Find(int count) const;  // all different; fewer on a board without room

private:
    static std::vector<int> Find(int count, bool addEmptyBlock);
    static bool CheckTargetValid(int cell, bool addEmptyBlock);
};
