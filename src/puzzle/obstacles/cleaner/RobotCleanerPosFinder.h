#pragma once

#include <vector>

// Chooses the cells for new robot cleaners, and for what Tamsin throws.
class RobotCleanerPosFinder {
public:
    void Init(bool isIncludePredefined, bool isIncludeForidden);
    void Clear() { *this = {}; }

    // The stage's own cells in turn; else plain blocks first, then special ones, then empty cells. -1 for no room.
    // A cell is not given again before RemoveCurrentTarget.
    int GetAttackTarget();
    void RemoveCurrentTarget(int index);

private:
    enum class EPhase { NORMAL_BLOCK, SPECIAL_BLOCK, EMPTY_CELL };

    int GetPredefinedTarget();
    int GetRandomTarget() const;
    bool CheckTargetValid(int index, EPhase phase) const;

    std::vector<int> _currentTargets;
    std::vector<int> _predefinedIndice;  // -1 among them: random cells from there on
    std::vector<int> _forbiddenIndice;
    size_t _predefinedTargetIndex = 0;
};
