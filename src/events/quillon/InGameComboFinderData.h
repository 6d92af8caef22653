#pragma once

#include <map>
#include <vector>

// Asks the combos of a stage whether one of them removed certain blocks.
// Not built: quillon
class InGameComboFinderData {
public:
    int IndexOf(const std::vector<std::map<int, int>>& /*combos*/) const { return -1; }
    int GetComboCount(const std::vector<std::map<int, int>>& /*combos*/) const { return 0; }
};
