#include "puzzle/obstacles/cleaner/RobotCleanerPosFinder.h"

#include <algorithm>

#include "core/RandomUtil.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/stage/StageDataManager.h"

void RobotCleanerPosFinder::Init(bool /*isIncludePredefined*/, bool isIncludeForidden) {
    _excluded.clear();
    if (isIncludeForidden) _excluded = StageDataManager::it().stageData.GetCleanerForbiddenIndice();
}

int RobotCleanerPosFinder::GetAttackTarget() {
    constexpr bool (*PASSES[])(int type) = {
        [](int type) { return EBlockTypeUtil::IsNormalBlock(type); },
        [](int type) { return EBlockTypeUtil::IsSpecialBlock(type) && type != EBlockType::SPECIAL_CLEANER; },
        [](int type) { return type == EBlockType::NOT_DEFINED; }};
    const std::vector<int> cells = RandomUtil::GetIntList(0, BoardSize::cells);
    for (const auto isWanted : PASSES)
        for (const int cell : cells)
            if (IsFree(cell) && isWanted(LayerManager::it().BlockLayer()->GetBlockTypeAt(cell)))
                return _excluded.emplace_back(cell);
    return -1;
}

bool RobotCleanerPosFinder::IsFree(int cell) const {
    const LayerManager& layers = LayerManager::it();
    return layers.BoardLayer()->IsBlockPlaceablePosition(cell) &&
           !layers.ObstacleLayer()->HasLockingBlockObstacleAt(cell) && std::ranges::count(_excluded, cell) == 0;
}
