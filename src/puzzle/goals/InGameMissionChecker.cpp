/*
 * Decides whether the stage is won or lost, and lets the board settle before it tells the
 * finisher. Two events drive it: a change in the goals leads to JudgeClear, and a turn update with
 * nothing left leads to ProcessFail. The flags _clearing and _failing keep a second judgement from
 * being carried through, and a clear stops a failure that is still on its way. A tube run goes its
 * own way: its clear is handed over without the wait, and its failure is checked again for turns
 * that may still come.
 */
#include "puzzle/goals/InGameMissionChecker.h"

#include "engine/Log.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGameMissionFinisher_Clear.h"
#include "stage/InGameTurnCounter.h"
#include "stage/display/InGameSettingPanel.h"
#include "stage/display/InGameUI.h"
#include "stage/tube/EveryoneTubeEffector.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "ui/popup/PopupManager.h"

namespace {

void SetButtonsTouchable(bool touchable) {
    if (auto ui = LayerManager::it().InGameUI()) ui->SetUIButtonTouchable(touchable);
}

// Without an effector there is nothing in flight, and the answer is no.
bool AreTurnsOnTheirWay() {
    const auto* effector = LayerManager::it().EffectLayer()->EveryoneTubeEffector();
    return effector && effector->HasActiveBonusTurnEffect();
}

}  // namespace

void InGameMissionChecker::Init() {
    _hasBegun = _clearing = _failing = _isGivenUp = false;
    ObserverManager::it().AddEventListener(*this, EObserverEventKey::INGAME_TURN_UPDATE);
    ObserverManager::it().AddEventListener(*this, EObserverEventKey::INGAME_MISSION_UPDATED);
}

// A judgement of the old board must not end the next one.
void InGameMissionChecker::Clear() {
    StopAllRoutines();
    // The stopped routines can no longer reset their flags, so it is done here; a flag left set
    // would block the judgements of the next board.
    _hasBegun = _clearing = _failing = _isGivenUp = false;
    ObserverManager::it().RemoveEventListener(*this);
}

void InGameMissionChecker::ReceiveEvent(EObserverEventKey key, const Parameters&) {
    if (key == EObserverEventKey::INGAME_MISSION_UPDATED) {
        JudgeClear();
    } else if (key == EObserverEventKey::INGAME_TURN_UPDATE) {
        auto& controllers = InGameController::Instance();
        // Running out during the last phase is no loss.
        if (!controllers.TurnCounter()->HasRemainTurnOrTime() && !controllers.Flow()->IsLastpang()) ProcessFail();
    }
}

void InGameMissionChecker::Begin() {
    _hasBegun = true;
    // Goals met before now were passed over by JudgeClear, and their events won't come again, so
    // they are judged here.
    JudgeClear();
}

// A lesson is heard to its end. The stage counts as won from here on, so nobody loses it who closes the game meanwhile.
void InGameMissionChecker::JudgeClear() {
    if (!_hasBegun || _isGivenUp || !CheckMissionClear()) return;
    const bool isTaught = InGameTutoManager::it().IsTeaching();
    // The clear is only booked while turns or time remain. With none left it is processed at once,
    // lesson or not.
    if (isTaught && InGameController::Instance().TurnCounter()->HasRemainTurnOrTime())
        InGameMissionFinisher_Clear::BookClear();
    else ProcessClear();
}

bool InGameMissionChecker::CheckMissionClear() const {
    const MissionData& goals = StageDataManager::it().stageData.missionData;
    // Without this check the loop below would find nothing unmet, and a stage without goals would
    // be won at once.
    if (goals.MissionTypes().empty()) {
        Log::Error("mission type error");
        return false;
    }
    auto panel = LayerManager::it().InGameMissionUI();
    for (const int goal : goals.MissionTypes()) {
        // These goals go by what the panel shows. A missing panel, or -1 for a goal that has no
        // place there, doesn't hold up the clear.
        if (MissionManager::GetMissionDisplayType(goal) == EInGameMissionDisplayType::DYNAMIC) {
            if (panel && panel->GetMissionItemCurrentUICount(goal) > 0) return false;
            continue;
        }
        const int collected = MissionManager::it().GetCollectItemCount(goal);
        // A count of -1 is passed over. Otherwise 9 of 10 is not enough, while 10 or more is.
        if (collected != -1 && collected < goals.GetCount(goal)) return false;
    }
    return true;
}

bool InGameMissionChecker::IsProcessingClear() const {
    return _clearing || InGameController::Instance().Flow()->IsLastpang();
}

void InGameMissionChecker::ProcessClear() {
    auto& controllers = InGameController::Instance();
    const bool isTubeRun = EveryoneTubeManager::it().IsPlaying();
    const bool isRunOver = isTubeRun && controllers.Flow()->CurrentStatus() == EInGameFlowState::FAIL;
    if (controllers.Flow()->IsLastpang() || isRunOver || _isGivenUp) return;
    // Set before the popups close, since closing them can lead back into this method. The old
    // value tells the calls apart: the first sees false and goes on, a nested one sees true and
    // stops further down. A tube run leaves the flag false.
    const bool wasClearing = std::exchange(_clearing, !isTubeRun);  // who is asked whether to go on hears of it
    PopupManager::Instance().CloseAll(false);
    SetButtonsTouchable(false);
    if (auto ui = LayerManager::it().InGameUI(); ui && ui->SettingPanel()) ui->SettingPanel()->ClosePanel();

    if (controllers.Flow()->IsLastpang()) return;  // pages that have just closed have let it be judged once more
    if (isTubeRun) return controllers.MissionFinisher()->ClearEveryoneTube();
    if (wasClearing) return;
    if (_failing) {
        Log::Error("인게임 실패 처리 후 성공 처리");
        // Otherwise the failure could still be reported while the clear waits for the board.
        _failRoutine.Stop();
        _failing = false;
    }
    StartRoutine(Co_ProcessClear());
}

void InGameMissionChecker::TakeUpAgain() {
    // The mark is dropped in either case. Goals that were met while it stood were ignored, so they
    // are checked once more.
    if (std::exchange(_isGivenUp, false) && CheckMissionClear()) ProcessClear();
}

Routine InGameMissionChecker::Co_Settle() {
    co_await Seconds(SETTLE_TIME);
    co_await BlockStableJudgeManager::RunStableCheck(this, STABLE_CHECK_TIME);
}

Routine InGameMissionChecker::Co_ProcessClear() {
    InGameMissionFinisher_Clear::BookClear();
    co_await Co_Settle();
    InGameController::Instance().MissionFinisher()->ClearGame();
    // Held through the whole wait, so that no failure can begin in the meantime.
    _clearing = false;
}

void InGameMissionChecker::ProcessFail() {
    if (InGameTutoManager::it().IsPlaying()) JudgeClear();  // an earlier move may have won it
    // Asked after JudgeClear, which may just have set _clearing. _failing is not set until the
    // board has settled, so several turn updates may each start a wait; Co_WaitStable lets just
    // one of them through.
    if (!IsClearOrFail()) StartRoutine(Co_WaitStable());
}

Routine InGameMissionChecker::Co_WaitStable() {
    co_await Co_Settle();
    if (IsProcessingClear() || _failing) co_return;  // a clear came first, or another turn update
    _failing = true;
    _failRoutine = StartRoutine(Co_ProcessFail());
}

Routine InGameMissionChecker::Co_ProcessFail() {
    // The board has already settled once in Co_WaitStable. With both fixed waits a failure takes
    // at least 0.6 seconds, and in a tube run 0.3 more.
    co_await Co_Settle();
    if (EveryoneTubeManager::it().IsPlaying()) {
        StartRoutine(Co_ProcessEveryoneTubeFail());
        co_return;
    }
    const auto keepPlaying = WhileThere(*this, [this] {
        // Until the player goes on, the flag keeps further turn updates from starting another
        // failure.
        _failing = false;
        InGameController::Instance().Flow()->OnKeepPlayingOnFail();
    });
    InGameController::Instance().MissionFinisher()->FailGame(true, keepPlaying);
}

// During the judgement the flow doesn't look for a move. Whoever plays on gets a board that has one.
Routine InGameMissionChecker::Co_ProcessEveryoneTubeFail() {
    co_await Seconds(SETTLE_TIME);
    // Shared with the callback that brings the answer. It stays NONE if the check is skipped
    // because the run is already moving on.
    auto result = std::make_shared<EMissionResult>(EMissionResult::NONE);
    if (!EveryoneTubeManager::it().IsMovingNextLevel())
        co_await Co_CheckEveryoneTubeMissionFail([result](EMissionResult answer) { *result = answer; });
    // Dropped before the early return, so that the next level doesn't start with a failure under
    // way.
    _failing = false;
    if (EveryoneTubeManager::it().IsMovingNextLevel()) co_return;  // which is judged when it is there

    const auto& controllers = InGameController::Instance();
    if (*result == EMissionResult::FAIL) {
        const auto keepPlaying = WhileThere(*this, [] {
            SetButtonsTouchable(true);
            InGameController::Instance().Flow()->OnKeepPlayingOnFail();
        });
        controllers.MissionFinisher()->ProcessEveryoneTubeFailStep(keepPlaying);
    } else {
        SetButtonsTouchable(true);
        controllers.Flow()->SetIdle(false);
    }
}

Routine InGameMissionChecker::Co_CheckEveryoneTubeMissionFail(std::function<void(EMissionResult)> onChecked) {
    auto turns = InGameController::Instance().TurnCounter();
    if (turns->RemainTurn() != 0) {
        onChecked(EMissionResult::NONE);
        co_return;
    }
    while (HasRemovingDeliveryBox()) co_await Seconds(0.1);
    // Opened boxes get half a second to send their turns off. If some are already flying, the
    // answer is NONE without this wait.
    if (!AreTurnsOnTheirWay()) co_await Seconds(0.5);
    onChecked(turns->RemainTurn() > 0 || AreTurnsOnTheirWay() ? EMissionResult::NONE : EMissionResult::FAIL);
}

// A box counts only while it is being removed or hit; one that merely stands on the board would
// keep the caller waiting for nothing.
bool InGameMissionChecker::HasRemovingDeliveryBox() const {
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        auto block = LayerManager::it().BlockLayer()->GetBlockAt(cell);
        if (block && EBlockTypeUtil::IsDeliveryBox(block->Type()) && (block->IsRemoving() || block->IsGettingAttack()))
            return true;
    }
    return false;
}
