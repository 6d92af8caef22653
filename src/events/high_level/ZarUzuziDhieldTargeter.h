#pragma once

#include <map>
#include <vector>

// Chooses the cells for a wave of shields: obstacles first, then colours. Where new blocks come in, there are none.
class ZarUzuziDhieldTargeter {
public:
    static constexpr int MIN_DISTANCE_FROM_PLANT = 3;

    std::vector<int> GetTarget(int count) const;  // all different; fewer on a board without room
    std::map<int, std::vector<int>> GetTargetByDiagonalSort(int count) const;  // by distance from the upper right

    static bool CheckTargetValid(int cell);
    static int GetDistanceFromPlantPosition(int cell);  // steps; -1 when the way there leads in a ring

private:
    static std::map<int, std::vector<int>> GetTargetsByPriority();
};
