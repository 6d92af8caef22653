/*
 * Looks for bushes one or two hops away and picks one by weight. Find fills _candidates afresh
 * through SetPriorityData, keeps those of the highest weight and draws one at random. A way of two
 * hops is weighed by its last cell alone, though its first must be free to hide in as well.
 */
#include "puzzle/obstacles/bunnies/BushBunnyHidingPosFinder.h"

#include <algorithm>

#include "engine/values/Random.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/bunnies/BushBunnyController.h"

std::vector<int> BushBunnyHidingPosFinder::Find(int cell) {
    _candidates.clear();
    for (const int direction : {EDirection::TOP, EDirection::RIGHT, EDirection::BOTTOM, EDirection::LEFT})
        SetPriorityData(cell, direction);
    if (_candidates.empty()) return {};

    const int best = std::ranges::max_element(_candidates, {}, &HidingPosPriority::weight)->weight;
    std::erase_if(_candidates, [best](const HidingPosPriority& candidate) { return candidate.weight < best; });
    return _candidates[size_t(Random::Int(0, int(_candidates.size())))].way;
}

// The neighbour in this direction, and from there straight on or to either side.
void BushBunnyHidingPosFinder::SetPriorityData(int cell, int direction) {
    const int first = IndexUtil::GetIndexByDirection(cell, direction);
    if (!CanBunnyHideAt(first)) return;
    _candidates.push_back({{first}, GetWeightAt(first)});

    const bool isUpright = direction == EDirection::TOP || direction == EDirection::BOTTOM;
    const int oneSide = isUpright ? EDirection::RIGHT : EDirection::TOP;
    // The way back is left out. A bush at a corner can be reached by two ways, such as top then
    // right and right then top, and each enters the draw on its own.
    for (const int onwards : {direction, oneSide, EDirectionUtil::GetOppositeDirection(oneSide)})
        if (const int second = IndexUtil::GetIndexByDirection(first, onwards); CanBunnyHideAt(second))
            _candidates.push_back({{first, second}, GetWeightAt(second)});
}

bool BushBunnyHidingPosFinder::CanBunnyHideAt(int cell) const {
    return std::ranges::find(_excluded, cell) == _excluded.end() && _bunnies.CanBunnyHideAt(cell);
}

// A colour threatens the bushes beside it, a special block also those at its corners.
int BushBunnyHidingPosFinder::GetWeightAt(int cell) {
    const BlockLayer& blocks = *LayerManager::it().BlockLayer();
    // A bush two types above BUSH_LV_1 with three threats weighs 20 - 3 = 17, and one a single
    // type above with none weighs 10, so thickness decides before the neighbours do.
    int weight = WEIGHT_OF_LEVEL * (blocks.GetBlockTypeAt(cell) - EBlockType::BUSH_LV_1);
    for (const int neighbour : IndexUtil::GetAdjacentIndice(cell)) {
        const int type = blocks.GetBlockTypeAt(neighbour);
        const bool isBeside = IndexUtil::IsCrossAdjacentIndex(cell, neighbour);
        if (EBlockTypeUtil::IsSpecialBlock(type) || (isBeside && EBlockTypeUtil::IsNormalBlock(type))) --weight;
    }
    return weight;
}
