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

namespace {

using namespace EBlockType;

struct Row {
    int first, last;  // goals
    int priority;
};

constexpr int TILE = MissionData::TYPE_BOARD_TILE_DELTA;

constexpr Row TABLE[] = {
    {PIGEON_BOSS_LV_1, PIGEON_BOSS_LV_2, 50},
    {BUBBLE_WRAP, BUBBLE_WRAP, 45},
    {JELLY_LV_1, JELLY_LV_2, 40},
    {BOOK_LV_1, BOOK_LV_1, 35},
    {BOOK_PAPER, BOOK_PAPER, 35},
    {WOOD_LV_1, WOOD_LV_5, 30},
    {BUSH_LV_1, BUSH_LV_5, 30},
    {BUSH_BUNNY, BUSH_BUNNY, 30},
    {CANDY_LV_1, CANDY_LV_2, 30},
    {DELIVERY_BOX_LV_1, DELIVERY_BOX_LV_3, 30},
    {ICE_BOX_LV_1, ICE_BOX_LV_3, 30},
    {HONEY_LV_1, HONEY_LV_3, 25},
    {POPCORN, POPCORN, 25},
    {POPCORN_MACHINE, POPCORN_MACHINE, 25},
    {TOASTER, TOASTER, 25},
    {TRAM, TRAM, 25},
    {BABY_BLOCK_START, BABY_BLOCK_END, 20},
    {CHEESE_BALL, CHEESE_BALL, 20},
    {CHEESE_BALL_MACHINE_LV_1, CHEESE_BALL_MACHINE_LV_2, 15},
    {CUP_CAKE_LV_1, CUP_CAKE_LV_3, 15},
    {CUP_CAKE_COVER, CUP_CAKE_COVER, 15},
    {BOOK_LV_2, BOOK_LV_2, 15},
    {PAINT_BUCKET_LV_1, PAINT_BUCKET_LV_1, 11},
    {PAINT_BUCKET_LV_2, PAINT_BUCKET_LV_2, 10},
    {NORMAL_1, NORMAL_6, DEFAULT_PRIORITY_VALUE},
    {TILE + EBoardTileType::PAINT, TILE + EBoardTileType::PAINT, 3},
    {TILE + EBoardTileType::BREAD_LV_1, TILE + EBoardTileType::BREAD_LV_2, 3},
    {TILE + EBoardTileType::ICE_LV_1, TILE + EBoardTileType::ICE_LV_5, 1},
    {TILE + EBoardTileType::SEAL_SHORELINE, TILE + EBoardTileType::SEAL_SHORELINE, 1},
};

int Lookup(int goal, int otherwise) {
    const auto* row =
        std::ranges::find_if(TABLE, [goal](const Row& row) { return goal >= row.first && goal <= row.last; });
    return row == std::end(TABLE) ? otherwise : row->priority;
}

}  // namespace

int GetPriority(int missionType) { return Lookup(missionType, 1); }

void Sort(std::vector<CrossBlockTargetInfo>& targets) {
    std::ranges::stable_sort(targets, std::greater(), &CrossBlockTargetInfo::priority);
}

void SortByIndex(std::vector<int>& cells) {
    const auto& blocks = *LayerManager::it().BlockLayer();
    std::ranges::stable_sort(cells, std::greater(),
                             [&blocks](int cell) { return Lookup(blocks.GetBlockTypeAt(cell), 0); });
}

std::vector<int> Choose(int count, const std::function<bool(int cell)>& suits) {
    std::vector<int> candidates = RandomUtil::GetIntList(0, BoardSize::cells), chosen;
    SortByIndex(candidates);
    for (const int cell : candidates)
        if (int(chosen.size()) < count && suits(cell)) chosen.push_back(cell);
    return chosen;
}

}  // namespace CrossBlockTargetPriority
