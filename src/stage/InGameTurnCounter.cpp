#include "stage/InGameTurnCounter.h"

#include "core/ObserverManager.h"
#include "puzzle/stage/StageDataManager.h"

void InGameTurnCounter::SetData() {
    _usedTurn = 0;
    _remainTurn = StageDataManager::it().stageData.turnCount;
}

void InGameTurnCounter::UpdateTurn(bool updateUsedTurn) {
    if (updateUsedTurn) ++_usedTurn;
    if (StageDataManager::it().stageData.stageMode != EStageMode::TURN) return;
    --_remainTurn;
    ObserverManager::it().Dispatch(EObserverEventKey::INGAME_TURN_UPDATE, {{"remain", _remainTurn}, {"used", _usedTurn}});
}
