#include "puzzle/cycle/removal/AroundBlockRemover.h"

#include <algorithm>
#include <vector>

#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/ChildBlockManager.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"

namespace AroundBlockRemover {

namespace {

using Cells = std::vector<int>;

bool Has(const Cells& cells, int cell) { return std::ranges::find(cells, cell) != cells.end(); }

int TypeAt(int cell) { return LayerManager::it().BlockLayer()->GetBlockTypeAtOrMovingTo(cell); }

// Cells of a large block stand for the whole. Covers do so while they still grow, since a hit on one is a hit on the
// cupcake and would come back to them for ever.
int WholeBlockAt(int cell) {
    const ChildBlockManager& children = ChildBlockManager::it();
    const bool isPart = children.IsIndexChildCreated(cell) || TypeAt(cell) == EBlockType::CUP_CAKE_COVER;
    return isPart ? children.GetParentBlockIndex(cell) : cell;
}

// The neighbours of the removed cells.
Cells GetAroundIndex(const BlockRemovalInfo& info) {
    Cells around;
    for (const int cell : info.indice) {
        if (LayerManager::it().ObstacleLayer()->HasPretzelAt(cell)) continue;
        for (const int next : IndexUtil::GetCross4Indice(cell)) {
            const int neighbour = WholeBlockAt(next);
            if (neighbour < 0) continue;
            // A rainbow hits layered obstacles once for each block that it takes beside them.
            const bool isHitAgain = info.IsRainbowBlock() && EBlockTypeUtil::IsBlockHavingLayer(TypeAt(neighbour));
            if (isHitAgain || !Has(around, neighbour)) around.push_back(neighbour);
        }
    }
    if (info.IsCreatingSpecialBlock())
        for (const int neighbour : IndexUtil::GetCross4Indice(info.srcIndex))
            if (!Has(around, neighbour) && !Has(info.indice, neighbour)) around.push_back(neighbour);
    return around;
}

// What stands beside a cupcake keeps it closed, so cupcakes take their hits last.
void Sort(Cells& cells) {
    std::ranges::stable_partition(cells, [](int cell) {
        const int type = TypeAt(cell);
        return type < EBlockType::CUP_CAKE_LV_1 || type > EBlockType::CUP_CAKE_LV_3;
    });
}

bool IsHit(int cell) {
    const ObstacleLayer& obstacles = *LayerManager::it().ObstacleLayer();
    return obstacles.HasBubbleWrapAt(cell) || obstacles.HasZarUzuziDhieldAt(cell) ||
           EBlockTypeUtil::IsRemovableByAroundMatch(TypeAt(cell));
}

// Blocks that can't be hit from the side lean away from the first removed cell beside them.
void MakeTension(int cell, const BlockRemovalInfo& info) {
    const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAt(cell);
    if (!block || block->IsRemoving()) return;
    const auto isBeside = [index = block->Index()](int removed) { return IndexUtil::IsOnCross4Index(removed, index); };
    const auto source = std::ranges::find_if(info.indice, isBeside);
    const int from = source != info.indice.end() ? *source : info.srcIndex;
    block->AnimateTension(isBeside(from) ? EDirectionUtil::GetDirectionAToB(from, block->Index())
                                         : int(EDirection::NONE));
}

void HitAround(const RemovalRecord& info) {
    Cells around = GetAroundIndex(*info);
    Sort(around);
    Cells hit;
    Cells leaning;
    for (const int cell : around) {
        if (IsHit(cell)) hit.push_back(cell);
        else if (EBlockTypeUtil::TensionRequiredOnAroundMatch(TypeAt(cell))) leaning.push_back(cell);
    }
    for (const int cell : leaning) MakeTension(cell, *info);
    BlockRemovalManager::it().RemoveBlocksByAroundMatch(hit, info);
}

}  // namespace

void RemoveAroundBlocks(const RemovalRecord& info) {
    if (info && !info->IsRainbowBlock() && EBlockRemovalTypeUtil::IsRemovableAroundBlock(info->type)) HitAround(info);
}

void RemoveAroundBlockByRainbow(const RemovalRecord& info) {
    const int target = EBlockRemovalTypeUtil::GetTargetBlockTypeByRainbowBlock(info.get());
    if (info && EBlockTypeUtil::IsGettingAttackByRainbowMatch(target)) HitAround(info);
}

}  // namespace AroundBlockRemover
