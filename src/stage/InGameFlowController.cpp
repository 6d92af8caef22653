#include "stage/InGameFlowController.h"

#include "core/ObserverManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"

void InGameFlowController::OnBlockMatched(const std::vector<std::shared_ptr<BlockRemovalInfo>>& infos) {
    ObserverManager::it().Dispatch(EObserverEventKey::INGAME_BLOCK_MATCHED, {{"info", infos}});
    BlockStableJudgeManager::it().Look();
}

void InGameFlowController::OnStable() {
    if (!IsLastpang()) BlockSlidingManager::it().ClearVelocityInfo();
}
