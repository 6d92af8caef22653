#include "stage/items/InGamePassiveItemTargeter.h"

#include <algorithm>
#include <numeric>

#include "core/lists/RandomUtil.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/items/InGameItemManager.h"
#include "stage/tutorials/InGameTutoManager.h"

int InGamePassiveItemTargeter::GetTarget(int itemType, const std::vector<int>& excluded) const {
    std::vector<int> candidates = StageDataManager::it().stageData.GetItemEnableIndice(itemType);
    if (candidates.empty()) {
        candidates.resize(size_t(BoardSize::cells));
        std::iota(candidates.begin(), candidates.end(), 0);
    }
    return GetTargetOnList(excluded, std::move(candidates));
}

int InGamePassiveItemTargeter::GetTargetOnList(const std::vector<int>& excluded, std::vector<int> candidates) const {
    while (!candidates.empty())
        if (const int cell = RandomUtil::RemoveOneItemByRandom(candidates); CheckValid(cell, excluded)) return cell;

    const StageData& stage = StageDataManager::it().stageData;
    const auto& general = stage.GetItemEnableIndice(InGameItemManager::ITEM_ENABLE_INDEX_SUB_ID);
    if (!general.empty()) return RandomUtil::GetItemByRandom(general, excluded);

    // Where the board has no cell there is no block either, and none may come.
    const LayerManager& layers = LayerManager::it();
    std::vector<int> empty;
    for (const int cell : RandomUtil::GetIntList(0, BoardSize::cells)) {
        if (CheckValid(cell, excluded)) return cell;
        if (layers.BlockLayer()->GetBlockTypeAt(cell) == -1 && layers.BoardLayer()->IsBlockPlaceablePosition(cell) &&
            std::ranges::count(excluded, cell) == 0)
            empty.push_back(cell);
    }
    return empty.empty() ? -1 : RandomUtil::GetItemByRandom(empty);
}

bool InGamePassiveItemTargeter::CheckValid(int cell, const std::vector<int>& excluded) const {
    if (cell < 0 || cell >= BoardSize::cells || std::ranges::count(excluded, cell) > 0) return false;
    const LayerManager& layers = LayerManager::it();
    return layers.BoardLayer()->IsBlockPlaceablePosition(cell) &&
           std::ranges::count(StageDataManager::it().stageData.GetCleanerForbiddenIndice(), cell) == 0 &&
           EBlockTypeUtil::IsNormalBlock(layers.BlockLayer()->GetBlockTypeAt(cell)) &&
           !layers.ObstacleLayer()->HasLockingBlockObstacleAt(cell) && !InGameTutoManager::it().AsksFor(cell);
}
