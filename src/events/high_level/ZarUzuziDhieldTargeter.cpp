#include "events/high_level/ZarUzuziDhieldTargeter.h"

#include <algorithm>
#include <cmath>

#include "core/lists/RandomUtil.h"
#include "puzzle/blocks/BlockLanding.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockPlantManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/GravityManager.h"

std::map<int, std::vector<int>> ZarUzuziDhieldTargeter::GetTargetsByPriority() {
    std::map<int, std::vector<int>> cells;
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        if (!CheckTargetValid(cell)) continue;
        const int priority = EBlockTypeUtil::GetShieldPriority(LayerManager::it().BlockLayer()->GetBlockTypeAt(cell));
        cells[priority].push_back(cell);
    }
    return cells;
}

std::vector<int> ZarUzuziDhieldTargeter::GetTarget(int count) const {
    auto candidates = GetTargetsByPriority();
    std::vector<int> chosen;
    for (const int priority : {2, 1, 0})
        for (std::vector<int>& cells = candidates[priority]; !cells.empty() && int(chosen.size()) < count;)
            chosen.push_back(RandomUtil::RemoveOneItemByRandom(cells));
    return chosen;
}

std::map<int, std::vector<int>> ZarUzuziDhieldTargeter::GetTargetByDiagonalSort(int count) const {
    std::map<int, std::vector<int>> rings;
    for (const int cell : GetTarget(count))
        rings[int(std::lround(IndexUtil::GetDistanceBetween(BoardSize::columns - 1, cell)))].push_back(cell);
    return rings;
}

bool ZarUzuziDhieldTargeter::CheckTargetValid(int cell) {
    const LayerManager& layers = LayerManager::it();
    const int floor = layers.BoardLayer()->GetTypeAt(cell);
    return BlockLanding::Ask(cell, EBlockTypeUtil::IsAbleToBeLockedByShield) == BlockLanding::EAnswer::FREE &&
           layers.BlockLayer()->GetBlockAt(cell) && BlockStableJudgeManager::it().IsStableAt(cell) &&
           !EBoardTileTypeUtil::IsWaterway(floor) && !EBoardTileTypeUtil::IsGully(floor) &&
           !EBoardTileTypeUtil::IsWaterGully(floor) && GetDistanceFromPlantPosition(cell) >= MIN_DISTANCE_FROM_PLANT;
}

int ZarUzuziDhieldTargeter::GetDistanceFromPlantPosition(int cell) {
    constexpr int LONGEST_WAY = 99;  // gravity can lead in a ring
    if (BlockPlantManager::it().IsCradleIndex(cell)) return 1;
    int steps = 0;
    for (int feeder = cell; feeder >= 0 && LayerManager::it().BoardLayer()->IsBlockPlaceablePosition(feeder);) {
        feeder = GravityManager::it().GetSlidableIndexDirectly(feeder);
        if (++steps >= LONGEST_WAY || feeder == cell) return -1;
    }
    return steps;
}
