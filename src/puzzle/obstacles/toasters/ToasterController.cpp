/*
 * Keeps two maps keyed by cell: the stage's toaster records, filled by Init, and the targets of
 * slices on their way. A target can be reserved with a null slice first and get its tile later, so
 * Clear meets both kinds of entry and returns just the real tiles to the pool.
 */
#include "puzzle/obstacles/toasters/ToasterController.h"

#include "core/GameConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/obstacles/toasters/BreadTile.h"
#include "puzzle/stage/StageDataManager.h"

void ToasterController::Init() {
    const StageData& stage = StageDataManager::it().stageData;
    const bool isGoal =
        stage.missionData.IsMissionType(MissionData::TYPE_BOARD_TILE_DELTA + EBoardTileType::BREAD_LV_1);
    // The map editor loads the records whatever the goal. On any other stage without the bread
    // goal the map stays empty, and GetBreadCountAt falls back to 2.
    if (!isGoal && !GameConfig::INGAME_MAP_EDITOR) return;
    for (const ToasterData& toaster : stage.missionObjectData.toasterDatas) _toasterData[toaster.index] = toaster;
}

void ToasterController::Clear() {
    _toasterData.Clear();
    for (const auto& [cell, bread] : _flyingBreads)
        if (bread) InGameObjectPoolManager::it().PushBoardTile(bread);
    _flyingBreads.Clear();
}

int ToasterController::GetBreadCountAt(int cell) const {
    const ToasterData* toaster = _toasterData.Find(cell);
    return toaster ? toaster->breadCount : DEFAULT_BREAD_COUNT;
}

const std::vector<int>* ToasterController::GetTargets(int cell) const {
    const ToasterData* toaster = _toasterData.Find(cell);
    return toaster ? &toaster->breadIndice : nullptr;
}

void ToasterController::AddFlyingBreadIndice(const std::vector<int>& cells) {
    for (const int cell : cells) AddFlyingBread(cell, nullptr);
}

void ToasterController::AddFlyingBread(int cell, Ref<BreadTile> bread) { _flyingBreads[cell] = bread; }
void ToasterController::RemoveFlyingBread(int cell) { _flyingBreads.Remove(cell); }
