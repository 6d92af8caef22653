#include "stage/tube/EveryoneTubeEffector.h"

#include "puzzle/board/LayerManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/display/InGameUI.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tube/InGameEveryoneTubeUI.h"

// Not built: the flights

void EveryoneTubeEffector::DisplayTubeRewardLikeEffect(int /*cell*/, int count) {
    const auto& race = LayerManager::it().InGameUI()->EveryoneTubeUI();
    race->UpdateLikeCount(count);
    race->UpdateTable();
}

void EveryoneTubeEffector::DisplayTubeRewardTurnEffect(int /*cell*/, int count) {
    const auto& turns = InGameController::Instance().TurnCounter();
    turns->UpdateTurnByItem(count);
    EveryoneTubeManager::it().UpdateTurn(turns->RemainTurn());
}
