#include "events/high_level/InGameVivErediAxTargetFinder.h"

#include <algorithm>

#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/cross/CrossBlockTargetPriority.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/items/InGameItemManager.h"

std::vector<int> InGameVivErediAxTargetFinder::Find(int count) const {
    return CrossBlockTargetPriority::Choose(count, CheckTargetValid);
}

bool InGameVivErediAxTargetFinder::CheckTargetValid(int cell) {
    const LayerManager& layers = LayerManager::it();
    const int type = layers.BlockLayer()->GetBlockTypeAt(cell);
    return layers.BoardLayer()->IsBlockPlaceablePosition(cell) && type != EBlockType::NOT_DEFINED &&
           !EBlockTypeUtil::IsSpecialBlock(type) && InGameItemManager::CheckRemovableByRemoveAtItem(cell) &&
           std::ranges::count(StageDataManager::it().stageData.GetCleanerForbiddenIndice(), cell) == 0;
}
