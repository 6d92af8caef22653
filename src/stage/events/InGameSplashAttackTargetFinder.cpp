#include "stage/events/InGameSplashAttackTargetFinder.h"

#include <algorithm>
#include <limits>

#include "core/lists/RandomUtil.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"

int InGameSplashAttackTargetFinder::ExtraWeightOf(int blockType) {
    using namespace EBlockType;
    static constexpr BlockRule OBSTACLES = BlockRule::Only({{WOOD_LV_1, WOOD_LV_5},
                                                            {BUSH_LV_1, BUSH_LV_5},
                                                            {CHEESE_BALL_MACHINE_LV_1, CHEESE_BALL_MACHINE_LV_2},
                                                            {CHEESE_BALL, CHEESE_BALL},
                                                            {POPCORN, POPCORN},
                                                            {POPCORN_MACHINE, POPCORN_MACHINE},
                                                            {JELLY_LV_1, JELLY_LV_2},
                                                            {CANDY_LV_1, CANDY_LV_2},
                                                            {CUP_CAKE_LV_1, CUP_CAKE_LV_3},
                                                            {CUP_CAKE_COVER, CUP_CAKE_COVER},
                                                            {DELIVERY_BOX_LV_1, DELIVERY_BOX_LV_3},
                                                            {ICE_BOX_LV_1, ICE_BOX_LV_3}});
    static constexpr BlockRule BOSSES = BlockRule::Only({{PIGEON_BOSS_LV_1, PIGEON_BOSS_LV_2}});
    return OBSTACLES(blockType) ? 10 : BOSSES(blockType) ? -10 : 0;
}

int InGameSplashAttackTargetFinder::ExtraWeightOfTile(int tileType) {
    return tileType >= EBoardTileType::ICE_LV_1 && tileType <= EBoardTileType::ICE_LV_5 ? 5 : 0;
}

InGameSplashAttackTargetFinder::Weights InGameSplashAttackTargetFinder::CalculateWeight() {
    const BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const BoardLayer& board = *LayerManager::it().BoardLayer();
    Weights weight(size_t(BoardSize::cells), 0);
    for (int cell = 0; cell < BoardSize::cells; ++cell)
        if (board.IsBlockPlaceablePosition(cell) && blocks.GetBlockAt(cell))
            weight[size_t(cell)] =
                DEFAULT_WEIGHT + ExtraWeightOf(blocks.GetBlockTypeAt(cell)) + ExtraWeightOfTile(board.GetTypeAt(cell));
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
    for (int top = 0; top + size.rows <= BoardSize::rows; ++top) {
        for (int left = 0; left + size.columns <= BoardSize::columns; ++left) {
            const int cell = left + top * BoardSize::columns, sum = Sum(weight, {cell, size});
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
        areas.push_back({GetHighestSumIndex(weight, size).cell, size});
        for (const int cell : areas.back().GetIndice()) weight[size_t(cell)] = TAKEN;
    }
    return areas;
}
