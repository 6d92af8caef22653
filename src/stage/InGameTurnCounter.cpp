#include "stage/InGameTurnCounter.h"

#include <algorithm>

#include "core/listeners/ObserverManager.h"
#include "engine/Time.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/display/InGameUI.h"
#include "stage/items/InGameItemManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "ui/popup/PopupManager.h"

void InGameTurnCounter::Init() { _stageMode = StageDataManager::it().stageData.stageMode; }

// Turns that a tube run wins while its next level is built are added to those that it has.
void InGameTurnCounter::Clear() {
    _usedTurn = 0;
    if (!EveryoneTubeManager::it().IsPlaying()) _remainTurn = 0;
}

void InGameTurnCounter::SetData() {
    _usedTurn = 0;
    if (EveryoneTubeManager::it().IsPlaying()) return EveryoneTubeManager::it().SetTurn();
    const StageData& stage = StageDataManager::it().stageData;
    _initialTurn = _remainTurn = stage.turnCount;
    _remainTime = float(stage.timeSec);
}

void InGameTurnCounter::SetEveryoneTubeData(int turns) { _initialTurn = _remainTurn = turns; }

void InGameTurnCounter::UpdateTurn(bool updateUsedTurn) {
    if (updateUsedTurn) ++_usedTurn;
    if (_stageMode != EStageMode::TURN) return;
    --_remainTurn;
    ObserverManager::it().Dispatch(EObserverEventKey::INGAME_TURN_UPDATE, GetTurnUpdatedMsg());
    if (EveryoneTubeManager::it().IsPlaying()) EveryoneTubeManager::it().UpdateTurn(_remainTurn);
}

void InGameTurnCounter::UpdateTurnByItem(int turns) {
    _remainTurn += turns;
    ObserverManager::it().Dispatch(EObserverEventKey::INGAME_TURN_UPDATE, GetTurnUpdatedMsg());
}

void InGameTurnCounter::UpdateTurnByPlayOn() {
    if (_stageMode == EStageMode::TIME) return SetRemainTime(PLUS_TURN_COUNT_PLAY_ON);
    if (_stageMode != EStageMode::TURN) return;
    _remainTurn = PLUS_TURN_COUNT_PLAY_ON;
    ObserverManager::it().Dispatch(EObserverEventKey::INGAME_TURN_UPDATE, GetTurnUpdatedMsg());
}

void InGameTurnCounter::SetRemainTime(float seconds) {
    _remainTime = std::max(0.0f, seconds);
    if (const Ref<InGameUI>& display = LayerManager::it().InGameUI()) display->UpdateTime(_remainTime);
}

bool InGameTurnCounter::HasRemainTurnOrTime() const {
    return _stageMode == EStageMode::TIME ? _remainTime > 0 : _stageMode == EStageMode::TURN && _remainTurn > 0;
}

Parameters InGameTurnCounter::GetTurnUpdatedMsg() const { return {{"remain", _remainTurn}, {"used", _usedTurn}}; }

bool InGameTurnCounter::CheckTimeMission() {
    if (IsTimeFinished() || InGameController::Instance().Flow()->IsLastpang()) return true;
    if (_usedTurn == 0 && !InGameItemManager::it().HasUsedItemBefore()) return false;
    UpdateRemainTime();
    if (!IsTimeFinished()) return false;
    InGameController::Instance().MissionChecker()->ProcessFail();
    return true;
}

void InGameTurnCounter::UpdateRemainTime() {
    if (_timePaused || PopupManager::Instance().displayedPopupCount() > 0) return;
    SetRemainTime(_remainTime - float(Time::delta));
}
