/*
 * Starts the managers of a stage one after the other and, at its end, clears them in a fixed
 * order. The kind of end passed to Clear is kept in _clearType, and code such as StagePool asks
 * DestroyRequired about it while the clearing runs. The object pool is cleared after the managers,
 * and is released afterwards only when that kind of end requires it.
 */
#include "puzzle/InGameManagerHandler.h"

#include "core/routines/DelayedCall.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockFactory.h"
#include "puzzle/blocks/ChildBlockManager.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockPlantManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/cycle/ComboMatchManager.h"
#include "puzzle/cycle/GravityManager.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/babies/BabyBlockManager.h"
#include "puzzle/obstacles/cleaner/CleanerEnergyManager.h"
#include "puzzle/obstacles/cleaner/RobotCleanerManager.h"
#include "puzzle/obstacles/cross/CrossBlockManager.h"
#include "puzzle/obstacles/weather/WeatherManager.h"
#include "stage/InGameController.h"
#include "stage/InGamePassedTimeManager.h"
#include "stage/InGameTouchController.h"
#include "stage/events/InGameEventManager.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/InGameDataManager.h"
#include "stage/records/InGameSupporterManager.h"
#include "stage/tutorials/InGameTutoManager.h"

// Gravity asks the plants, so they come first.
void InGameManagerHandler::InitManagers() {
    BlockStableJudgeManager::it().Init();
    BlockBoardManager::it().Init();
    BlockPlantManager::it().Init();
    GravityManager::it().Init();
    CrossBlockManager::it().Init();
    CleanerEnergyManager::it().Init();
    BabyBlockManager::it().Init();
    BlockRemovalManager::it().Init();
    RobotCleanerManager::it().Init();
    ComboMatchManager::it().Init();
    BlockSlidingManager::it().Init();
    WeatherManager::it().Init();
    InGameItemManager::it().Init();
    InGameDataManager::it().Init();
    MissionBlockManager::it().Init();
    // Outside the map editor the board takes no touches when the managers have just started.
    InGameController::Instance().Touch()->SetIsTouchable(GameConfig::INGAME_MAP_EDITOR);
}

void InGameManagerHandler::Clear(EClearType type) {
    // Must be set before anything is cleared: StagePool::Push, for one, asks DestroyRequired
    // whether to destroy an object or keep it. With REMAIN_ALL outside the map editor it is kept,
    // with REMOVE_ALL it is destroyed. A value left from an earlier end would decide wrongly.
    _clearType = type;
    DelayedCall::Instance().Dispose();
    BlockSwapManager::it().Clear();
    MissionManager::it().Clear();
    BlockBoardManager::it().Clear();
    BlockRemovalManager::it().Clear();
    BlockSlidingManager::it().Clear();
    BabyBlockManager::it().Clear();
    BlockPlantManager::it().Clear();
    CrossBlockManager::it().Clear();
    CleanerEnergyManager::it().Clear();
    ComboMatchManager::it().Clear();
    RobotCleanerManager::it().Clear();
    MissionBlockManager::it().Clear();
    WeatherManager::it().Clear();
    InGameTutoManager::it().Clear();
    LayerManager::it().Clear();
    EffectPool::it().Clear();
    InGameItemManager::it().Clear();
    InGamePassedTimeManager::it().Clear();
    ChildBlockManager::it().Clear();
    InGameEventManager::it().Clear();
    InGameDataManager::it().Clear();
    InGameSupporterManager::it().Clear();
    InGameObjectPoolManager::it().Clear();
    // The Clear above has just handed the blocks that were still waiting back to their factory, so
    // the release has to follow it, or it would miss them.
    if (DestroyRequired()) InGameObjectPoolManager::it().ReleaseBlockPool();
    BlockFactory::TEST_BLOCK_ID = 0;
}
