#include "stage/events/InGameSupportBlockTargeter.h"

#include <algorithm>

#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/cross/CrossBlockTargetPriority.h"
#include "puzzle/stage/StageDataManager.h"

std::vector<int> InGameSupportBlockTargeter::Find(int count) const {
    const std::vector<int> plain = Find(count, false);
    return int(plain.size()) == count ? plain : Find(count, true);
}

std::vector<int> InGameSupportBlockTargeter::Find(int count, bool addEmptyBlock) {
    return CrossBlockTargetPriority::Choose(count, [=](int cell) { return CheckTargetValid(cell, addEmptyBlock); });
}

bool InGameSupportBlockTargeter::CheckTargetValid(int cell, bool addEmptyBlock) {
    const LayerManager& layers = LayerManager::it();
    if (!layers.BoardLayer()->IsBlockPlaceablePosition(cell) || layers.ObstacleLayer()->HasLockingBlockObstacleAt(cell))
        return false;
    if (std::ranges::count(StageDataManager::it().stageData.GetCleanerForbiddenIndice(), cell) > 0) return false;
    const int type = layers.BlockLayer()->GetBlockTypeAt(cell);
    return EBlockTypeUtil::IsNormalBlock(type) || (addEmptyBlock && type == EBlockType::NOT_DEFINED);
}
