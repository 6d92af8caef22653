#pragma once

#include <vector>

class BushBunnyController;

// Finds where a bunny flees to: one or two hops through bushes, into the thickest one with the fewest blocks around it.
class BushBunnyHidingPosFinder {
public:
    BushBunnyHidingPosFinder(const BushBunnyController& bunnies, const std::vector<int>& excluded)
        : _bunnies(bunnies), _excluded(excluded) {}

    std::vector<int> Find(int cell);  // the hops; empty when it has to stay

private:
    static constexpr int WEIGHT_OF_LEVEL = 10;  // more than all neighbours can take away

    struct HidingPosPriority {
        std::vector<int> way;
        int weight;
    };

    void SetPriorityData(int cell, int direction);
    bool CanBunnyHideAt(int cell) const;
    static int GetWeightAt(int cell);

    const BushBunnyController& _bunnies;
    const std::vector<int>& _excluded;
    std::vector<HidingPosPriority> _candidates;
};
