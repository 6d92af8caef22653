/*
 * Ranks targets for attackers of the board, the higher number first, and picks cells by that rank.
 * GetPriority scores a goal type, Sort orders finished targets, and Choose shuffles the board's
 * cells, ranks them with SortByIndex and takes the first that suit.
 */
#include "puzzle/obstacles/cross/CrossBlockTargetPriority.h"

#include <algorithm>
#include <functional>

#include "core/lists/RandomUtil.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"

namespace CrossBlockTargetPriority {

int GetPriority(int missionType) {
    constexpr int TILES = MissionData::TYPE_BOARD_TILE_DELTA, OF_WRAP = 45, LOWEST = 1;
    // A wrap has a fixed rank and must be caught before the comparison below, which knows just
    // blocks and board tiles.
    if (missionType == BUBBLE_WRAP) return OF_WRAP;
    return std::max(missionType < TILES ? EBlockTypeUtil::GetTargetPriority(missionType)
                                        : EBoardTileTypeUtil::GetTargetPriority(missionType - TILES),
                    LOWEST);
}

void Sort(std::vector<CrossBlockTargetInfo>& targets) {
    std::ranges::stable_sort(targets, std::greater(), &CrossBlockTargetInfo::priority);
}

void SortByIndex(std::vector<int>& cells) {
    const auto& blocks = *LayerManager::it().BlockLayer();
    // Stable, so cells of equal rank keep the order they came in. Choose relies on this: its
    // shuffle survives among equals.
    std::ranges::stable_sort(cells, std::greater(), [&blocks](int cell) {
        return EBlockTypeUtil::GetTargetPriority(blocks.GetBlockTypeAt(cell));
    });
}

std::vector<int> Choose(int count, const std::function<bool(int cell)>& suits) {
    std::vector<int> candidates = RandomUtil::GetIntList(0, BoardSize::cells), chosen;
    SortByIndex(candidates);
    // Once count cells are chosen, suits is no longer called. A count of 0 gives an empty list.
    for (const int cell : candidates)
        if (int(chosen.size()) < count && suits(cell)) chosen.push_back(cell);
    return chosen;
}

}  // namespace CrossBlockTargetPriority
