/*
 * Finds out when the board has come to rest and tells the stage's flow. While a judgement is
 * required, AdvanceTime counts the frames in which CheckStable finds nothing busy, then lets
 * everything try to fall once more and reports only if the board is still at rest. RunStableCheck
 * polls the same test for other callers, and IsStableAt answers for a single cell.
 */
#include "puzzle/cycle/BlockStableJudgeManager.h"

#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrapController.h"
#include "puzzle/obstacles/cleaner/CleanerEnergyManager.h"
#include "puzzle/obstacles/cross/CrossBlockManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/display/InGameUI.h"

void BlockStableJudgeManager::Init() { _busyIndexController.Clear(); }
void BlockStableJudgeManager::Clear() { *this = {}; }

void BlockStableJudgeManager::AdvanceTime(float /*seconds*/) {
    if (!_stableJudgeRequired || CheckStable(true) != EBlockStableJudgeResult::STABLE) return;
    if (++_stableJudgeCount < STABLE_JUDGE_FRAME_COUNT) return;

    // What can still fall gets a last chance.
    _stableJudgeCount = 0;
    BlockSlidingManager& sliding = BlockSlidingManager::it();
    // Nothing moves at this point, so entries left in the table could only make CanSlideTo refuse
    // cells that are free.
    sliding.ClearMovingDic();
    sliding.SlideAllBlocks();
    if (CheckStable(true) != EBlockStableJudgeResult::STABLE) return;  // it falls, or has found a match
    // Reset before the flow is told, so that a new judgement required during OnStable isn't lost.
    _stableJudgeRequired = false;
    InGameController::Instance().Flow()->OnStable();
}

// Returns the first reason found, so a result doesn't rule out those tested after it. The deep
// check adds full gauges and attacking bubble wraps, which a shallow one ignores.
EBlockStableJudgeResult BlockStableJudgeManager::CheckStable(bool deep) const {
    using enum EBlockStableJudgeResult;
    const LayerManager& layers = LayerManager::it();
    if (BlockSlidingManager::it().HasMovingBlock()) return HAS_MOVING_BLOCK;
    if (BlockSwapManager::it().HasSwappingBlock()) return HAS_SWAPPING_BLOCK;
    if (CrossBlockManager::it().GetActiveObjectCount() > 0) return HAS_ACTIVE_CROSS_BLOCK;
    if (!MissionBlockManager::it().CheckStable()) return MISSION_BLOCK_UNSTABLE;
    if (!layers.BlockLayer()->IsStable()) return BLOCK_LAYER_UNSTABLE;
    // Blocks held back by a board event don't move either, but that is no rest: they still have to
    // go on.
    if (BlockSlidingManager::it().IsAllStopped()) return BLOCK_SLIDING_ALL_STOPPED;
    if (!InGameController::Instance().Facility()->CheckStable()) return FACILITY_UNSTABLE;
    const Ref<InGameUI>& display = layers.InGameUI();
    if (display && !display->IsStable()) return INGAME_UI_UNSTABLE;
    if (!MissionManager::it().CheckMissionCountSynced()) return MISSION_COUNT_UNSYNCED;
    if (_busyIndexController.HasBusyIndex()) return HAS_BUSY_INDEX;
    if (!deep) return STABLE;

    if (CleanerEnergyManager::it().IsFull()) return CLEANER_GAUGE_FULL;
    if (const auto gauge = display ? display->EventGaugeUI() : nullptr; gauge && gauge->IsFull())
        return EVENT_GAUGE_FULL;
    const BubbleWrapController* wraps = layers.ObstacleLayer()->BubbleWrapController();
    return wraps && wraps->HasAttackingBubble() ? HAS_ATTACKING_BUBBLE_WRAP : STABLE;
}

static Routine Co_CheckStable(float waitSeconds, std::function<void()> onStable, bool deep) {
    // The test comes before the wait, so a board already at rest needs no waiting.
    while (BlockStableJudgeManager::it().CheckStable(deep) != EBlockStableJudgeResult::STABLE)
        co_await Seconds(waitSeconds);
    if (onStable) onStable();
}

RoutineHandle BlockStableJudgeManager::RunStableCheck(Ref<Component> runner, float waitSeconds,
                                                      std::function<void()> onStable, bool deep) {
    // Without a runner nothing starts, and onStable is never called.
    if (!runner) return {};
    return runner->StartRoutine(Co_CheckStable(waitSeconds, std::move(onStable), deep));
}

Routine BlockStableJudgeManager::RunStableCheck(Ref<Component> runner, float waitSeconds) {
    co_await it().RunStableCheck(runner, waitSeconds, {}, true);
}

// The sliding checks ask this for both ends of an ordinary step, so a cell with jelly or a busy
// one neither gives nor takes a block.
bool BlockStableJudgeManager::IsStableAt(int cell) const {
    return !LayerManager::it().BlockLayer()->HasJellyAt(cell) && !IsBusy(cell) &&
           MissionBlockManager::it().IsStableAt(cell) && InGameController::Instance().Facility()->IsStableAt(cell);
}
