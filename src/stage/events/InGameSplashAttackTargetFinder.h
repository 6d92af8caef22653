#pragma once

#include <vector>

#include "stage/events/InGameSplashAttackInfo.h"

// Chooses where the characters of events strike the board: where most obstacles stand, and at random among equals.
class InGameSplashAttackTargetFinder {
public:
    using Size = InGameSplashAttackInfo::Size;

    InGameSplashAttackInfo FindOneTarget(const std::vector<Size>& sizes) const;  // the best one; the first of equals
    std::vector<InGameSplashAttackInfo> Find(const std::vector<Size>& sizes) const;  // one of each, apart if possible

    static constexpr int DEFAULT_WEIGHT = 5;  // of a cell with any block

private:
    using Weights = std::vector<int>;  // by cell
    struct Choice {
        int cell, sum;
    };
    static Weights CalculateWeight();
    static int Sum(const Weights& weight, const InGameSplashAttackInfo& area);
    static Choice GetHighestSumIndex(const Weights& weight, Size size);
};
