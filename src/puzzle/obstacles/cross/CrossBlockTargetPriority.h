#pragma once

#include <functional>
#include <vector>

#include "engine/objects/Object.h"
#include "puzzle/obstacles/EObstacleType.h"
#include "puzzle/stage/MissionData.h"

class Block;

// A cell that is worth an attack.
struct CrossBlockTargetInfo {
    int index = -1;
    int priority = 0;
    Ref<Block> targetBlock;  // to follow when it moves, or null
};

// What attackers of the board hit first: one order for all of them, the higher the earlier. Each obstacle says its own
// GetTargetPriority.
namespace CrossBlockTargetPriority {

inline constexpr int DEFAULT_PRIORITY_VALUE = 5;  // of a coloured block
inline constexpr int BUBBLE_WRAP = MissionData::TYPE_OBSTACLE_DELTA + EObstacleType::BUBBLE_WRAP;  // over the cell

int GetPriority(int missionType);  // of a block type, another goal or a wrap
void Sort(std::vector<CrossBlockTargetInfo>& targets);
void SortByIndex(std::vector<int>& cells);  // by the blocks that stand there
// The first cells of the board that suit, by their blocks and then by chance. There may be fewer.
std::vector<int> Choose(int count, const std::function<bool(int cell)>& suits);

}  // namespace CrossBlockTargetPriority
