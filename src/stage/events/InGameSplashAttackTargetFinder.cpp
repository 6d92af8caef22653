/*
 * Picks where rectangles should strike so that they cover the most valuable cells. The board is
 * first turned into one weight per cell, and then every position of a rectangle is summed and
 * compared. FindOneTarget chooses the best among several sizes, while Find places all the sizes,
 * one after another.
 */
#include "stage/events/InGameSplashAttackTargetFinder.h"

#include <algorithm>
#include <limits>

#include "core/lists/RandomUtil.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"

InGameSplashAttackTargetFinder::Weights InGameSplashAttackTargetFinder::CalculateWeight() {
    const BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const BoardLayer& board = *LayerManager::it().BoardLayer();
    Weights weight(size_t(BoardSize::cells), 0);
    // Cells that can't hold a block, or hold none now, keep weight 0.
    for (int cell = 0; cell < BoardSize::cells; ++cell)
        if (board.IsBlockPlaceablePosition(cell) && blocks.GetBlockAt(cell))
            weight[size_t(cell)] = DEFAULT_WEIGHT + EBlockTypeUtil::GetSplashWeight(blocks.GetBlockTypeAt(cell)) +
                                   EBoardTileTypeUtil::GetSplashWeight(board.GetTypeAt(cell));
    return weight;
}

int InGameSplashAttackTargetFinder::Sum(const Weights& weight, const InGameSplashAttackInfo& area) {
    int sum = 0;
    for (const int cell : area.GetIndice()) sum += weight[size_t(cell)];
    return sum;
}

InGameSplashAttackTargetFinder::Choice InGameSplashAttackTargetFinder::GetHighestSumIndex(const Weights& weight,
                                                                                          Size size) {
    int highest = std::numeric_limits<int>::min();
    std::vector<int> cells;
    // Only positions wholly on the board are tried, so the size must fit it; a larger one would
    // leave no cell to draw from.
    for (int top = 0; top + size.rows <= BoardSize::rows; ++top) {
        for (int left = 0; left + size.columns <= BoardSize::columns; ++left) {
            const int cell = left + top * BoardSize::columns, sum = Sum(weight, {cell, size});
            // A better sum drops the earlier cells, and an equal one joins them. Sums of 5, 7, 7
            // and 3 leave the two cells with 7, and chance picks between them. The maximum must be
            // updated last, as both tests need the old one.
            if (sum > highest) cells.clear();
            if (sum >= highest) cells.push_back(cell);
            highest = std::max(highest, sum);
        }
    }
    return {RandomUtil::GetItemByRandom(cells), highest};
}

InGameSplashAttackInfo InGameSplashAttackTargetFinder::FindOneTarget(const std::vector<Size>& sizes) const {
    const Weights weight = CalculateWeight();
    InGameSplashAttackInfo best;
    int highest = std::numeric_limits<int>::min();
    for (const Size size : sizes) {
        const Choice choice = GetHighestSumIndex(weight, size);
        // On a tie the earlier size stays. With no sizes at all, the result is a single cell at
        // index 0.
        if (choice.sum <= highest) continue;
        highest = choice.sum;
        best = {choice.cell, size};
    }
    return best;
}

std::vector<InGameSplashAttackInfo> InGameSplashAttackTargetFinder::Find(const std::vector<Size>& sizes) const {
    constexpr int TAKEN = -100'000;  // outweighs any board
    Weights weight = CalculateWeight();
    std::vector<InGameSplashAttackInfo> areas;
    for (const Size size : sizes) {
        // The order of the sizes matters: each takes the best place that the earlier ones left.
        areas.push_back({GetHighestSumIndex(weight, size).cell, size});
        // Taken cells pull a sum far down, so areas overlap only when no free position remains,
        // and then over as few taken cells as possible.
        for (const int cell : areas.back().GetIndice()) weight[size_t(cell)] = TAKEN;
    }
    return areas;
}
