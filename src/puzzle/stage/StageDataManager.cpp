/*
 * Counts the cells of the played stage that have a floor and adds places where blocks come in.
 */
#include "puzzle/stage/StageDataManager.h"

#include <algorithm>

#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"

int StageDataManager::GetBlockPlaceableIndiceCount() const {
    return int(
        std::ranges::count_if(stageData.BoardDatas(), [](int type) { return type != EBoardTileType::NOT_EXIST; }));
}

void StageDataManager::AddBlockPlantDataAt(int place, int gravity) {
    BlockPlantData plant;
    plant.index = place;
    // NONE keeps the gravity that a new BlockPlantData starts with.
    if (gravity != EDirection::NONE) plant.gravity = gravity;
    stageData.AddBlockPlantData(std::move(plant));
}
