#include "stage/InGameTouchController.h"

#include <algorithm>

#include "engine/Input.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/cycle/shuffle/InGameBlockShuffler.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/cleaner/RobotCleanerManager.h"
#include "puzzle/obstacles/weather/WeatherManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGamePassedTimeManager.h"
#include "stage/InGameTurnCounter.h"
#include "stage/display/InGameUI.h"
#include "stage/events/InGameEventManager.h"
#include "stage/items/InGameItemManager.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "tools/AutoPlayManager.h"
#include "tools/TestManager.h"
#include "ui/popup/PopupManager.h"

static InGameController& Stage() { return InGameController::Instance(); }

static void TellTutorial(EIngameTutoStatus status) { InGameTutoManager::it().SetStatus(status); }

void InGameTouchController::Clear() { _touch.Clear(); }

void InGameTouchController::Update() {
    if (!CheckTouchable()) {
        // Nobody follows the finger now, so a gesture can't go on when it is up or has come down anew.
        if (Input::PointerPressed() || Input::PointerReleased()) {
            _touch.ClearCleanerData();
            _touch.Clear();
        }
        return;
    }
    const ETouchResult result = Detect();
    switch (result) {
        case ETouchResult::NOT_DEFINED: break;
        case ETouchResult::NONE:
            if (_touch.IsShootingCleaner()) TellTutorial(EIngameTutoStatus::DRAG_START);
            break;
        case ETouchResult::DRAG: return ProcessDragResult(_touch.PrevTouchIndex(), _touch.DragPos());
        case ETouchResult::DRAG_END: return ProcessDragEndResult(_touch.PrevTouchIndex(), _touch.DragPos());
        case ETouchResult::SWAP:
        case ETouchResult::TOUCH:
        case ETouchResult::DOUBLE_TOUCH:
            InGamePassedTimeManager::it().ResetInteractedTime();
            ProcessTouchResult(result);
    }
}

ETouchResult InGameTouchController::Detect() {
    if (!Stage().Active() || !Stage().TurnCounter()->HasRemainTurnOrTime()) return ETouchResult::NONE;
    AutoPlayManager& player = AutoPlayManager::it();
    const bool playsItself = player.IsOn() && !player.IsPaused() && !InGameTutoManager::it().IsPlaying();
    return playsItself ? player.GetAutoTouchResult() : _touch.Detect();
}

const char* InGameTouchController::FindBlocker() {
    const LayerManager& layers = LayerManager::it();
    const InGameTutoManager& tutorial = InGameTutoManager::it();
    if (!_isTouchable) return "the stage";
    if (TouchBlockedByControllers()) return "the bonus phase, a shuffle or the end";
    if (BlockSlidingManager::it().IsAllStopped()) return "somebody has stopped the blocks";
    if (layers.InGameUI() && !layers.InGameUI()->IsStable()) return "the displays";
    if (tutorial.IsWatingForIdle()) return "a tutorial that waits for the board";
    if (InGameItemManager::it().IsEffectDisplaying()) return "a booster";
    if (PopupManager::Instance().displayedPopupCount() > 0) return "a popup";
    if (layers.EffectLayer()->IsBlockingTouch()) return "an effect";
    if (!Stage().Facility()->CheckTouchable()) return "a drone or the weather";

    InGameTurnCounter& turns = *Stage().TurnCounter();
    if (BlockSwapManager::it().HasSwappingBlock() && turns.RemainTurn() == 1) return "a swap that may be the last";
    if (tutorial.IsPlaying() && !tutorial.CanTouchable()) return "a tutorial";
    const bool isTimed = StageDataManager::it().stageData.stageMode == EStageMode::TIME;
    return isTimed && turns.CheckTimeMission() ? "the time is up" : nullptr;
}

bool InGameTouchController::TouchBlockedByControllers() const {
    if (!Stage().Active() || !Stage().TurnCounter()->HasRemainTurnOrTime()) return false;
    return Stage().Flow()->IsLastpang() || Stage().BlockShuffler()->IsShuffling() ||
           Stage().MissionChecker()->IsClearOrFail();
}

bool InGameTouchController::TouchBlockRequiredNextTurn() const {
    const int next = Stage().TurnCounter()->RemainTurn() - 1;
    const int tutorial = InGameTutoManager::it().BeginningTurn();
    return WeatherManager::it().IsWeatherChanging(next) || (tutorial > 0 && tutorial == next) ||
           InGameEventManager::it().TouchBlockRequired();
}

void InGameTouchController::ClearTouch() { _touch.Clear(); }

void InGameTouchController::ReadyForNextTurn() {
    if (!Input::PointerHeld()) ClearTouch();
}

void InGameTouchController::ClearDraggingCleaner(Block& cleaner) { _touch.ClearDraggingCleaner(cleaner); }
void InGameTouchController::ClearCleanerData() { _touch.ClearCleanerData(); }

// The gesture is over first: whatever follows, it has no second effect.
void InGameTouchController::ProcessTouchResult(ETouchResult result) {
    const InGameTutoManager& tutorial = InGameTutoManager::it();
    const int source = _touch.PrevTouchIndex(), cell = _touch.CurrTouchIndex();
    const int armedItem = InGameItemManager::it().ActiveItem();
    ClearTouch();
    if (tutorial.IsPlaying() && !tutorial.IsTouchableIndex(cell)) return;

    if (result == ETouchResult::TOUCH) {
        if (armedItem > 0) InGameItemManager::it().UseActiveItem(armedItem, cell);
        else BlockRemovalManager::it().RemoveSpecialBlockByTouch(cell);
    } else if (armedItem < 1 && (!tutorial.IsPlaying() || tutorial.CheckSwapTutoValid(source, cell))) {
        if (TouchBlockRequiredNextTurn()) _isTouchable = false;
        Swap(source, cell, false);
    }
}

void InGameTouchController::Swap(int source, int destination, bool isReturn) {
    const auto onSwapped =
        WhileThere(*this, [this](int from, int to, EBlockSwapResult result) { OnSwapped(from, to, result); });
    BlockSwapManager::it().SwapBlocks(source, destination, isReturn, onSwapped);
}

void InGameTouchController::OnSwapped(int source, int destination, EBlockSwapResult result) {
    if (InGameTutoManager::it().IsPlaying() && InGameTutoManager::it().IsWatingFor(EIngameTutoStatus::WAIT_AFTER_SWAP))
        return TellTutorial(EIngameTutoStatus::WAIT_AFTER_SWAP);
    if (result == EBlockSwapResult::RETURN) return OnReSwapped(source, destination);
    if (result == EBlockSwapResult::NOT_SWAPPABLE) {
        if (TouchBlockRequiredNextTurn()) _isTouchable = true;
        return;
    }

    const auto matches = BlockBoardManager::it().GetMatchedBlockInfos(source, destination);
    if (!matches.empty()) {
        BlockRemovalManager::it().SetMatchComboCount(0);
        Stage().TurnCounter()->UpdateTurn(true);
        BlockSlidingManager::it().KeepMovingAfterSwap(matches, source, destination, result);
        BlockRemovalManager::it().RemoveMatchedBlockInfos(matches);
        LayerManager::it().BlockLayer()->CheckSwappedBabyBlock(source, destination);
        Stage().Flow()->OnBlockMatched(matches);
        TellTutorial(EIngameTutoStatus::SWAP_MATCHED);
    } else if (TestManager::it().IsFreeSwapMode()) {
        Stage().Flow()->SetIdle(false);
    } else {
        Swap(source, destination, true);
    }
}

// What fell meanwhile may have given the two blocks a match.
void InGameTouchController::OnReSwapped(int source, int destination) {
    const auto matches = BlockBoardManager::it().GetMatchedBlockInfos(source, destination);
    if (!matches.empty()) {
        if (matches.size() == 1)
            BlockSlidingManager::it().KeepMovingAfterSwap(matches, source, destination, EBlockSwapResult::RETURN);
        BlockRemovalManager::it().SetMatchComboCount(0);
        Stage().TurnCounter()->UpdateTurn(true);
        BlockRemovalManager::it().RemoveMatchedBlockInfos(matches);
        return Stage().Flow()->OnBlockMatched(matches);
    }
    if (Stage().TurnCounter()->UsedTurn() > 0) {
        BlockSlidingManager::it().KeepMovingAfterSwap(matches, source, destination, EBlockSwapResult::RETURN);
        TellTutorial(EIngameTutoStatus::SWAP_NOT_MATCHED);
        if (BlockStableJudgeManager::it().StableJudgeRequired()) return;  // the flow goes on by itself then
    }
    Stage().Flow()->SetIdle(false);
}

void InGameTouchController::KeepSwappingByTutorial(int lhs, int rhs) { OnSwapped(lhs, rhs, EBlockSwapResult::SWAPPED); }

void InGameTouchController::ProcessDragResult(int cell, Vector2 boardPoint) {
    LayerManager::it().EffectLayer()->StopHint();
    RobotCleanerManager::it().DisplayTargetEffect(cell, boardPoint);
}

void InGameTouchController::ProcessDragEndResult(int cell, Vector2 boardPoint) {
    ClearTouch();
    if (InGameItemManager::it().ActiveItem() >= 0) return InGameItemManager::it().CancelClickPangEffect();

    RobotCleanerManager& cleaners = RobotCleanerManager::it();
    InGameTutoManager& tutorial = InGameTutoManager::it();
    if (tutorial.IsPlaying() && tutorial.IsWatingFor(EIngameTutoStatus::CLEANER_DRAG_TUTO)) {
        if (std::ranges::count(cleaners.RemovableIndice(), InGameTutoManager::CLEANER_TUTO_TARGET_INDEX) == 0) {
            cleaners.HideTargetEffect();
            return tutorial.ShowPreviousScene();
        }
        tutorial.SetStatus(EIngameTutoStatus::CLEANER_DRAG_TUTO);
    }
    if (!cleaners.ShootCleaner(cell, boardPoint)) return cleaners.HideTargetEffect();
    LayerManager::it().EffectLayer()->StopHint();
    BlockRemovalManager::it().SetMatchComboCount(0);
    Stage().TurnCounter()->UpdateTurn(true);
    TellTutorial(EIngameTutoStatus::DRAG_END);
}
