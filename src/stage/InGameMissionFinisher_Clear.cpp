/*
 * Takes a won stage from the celebration out to the world map. ClearGame books the clear, stops
 * items, buttons and effects, and shows the level clear; the bonus phase, or a stable check on the
 * first stage, then leads to ProcessClear. That records the clear, sends the calls and ends the
 * attempt, and the success display leaves the stage when it is done. The steps are joined by
 * callbacks that check whether this object still exists before they use it.
 */
#include "stage/InGameMissionFinisher_Clear.h"

#include "assets/WorldMapAssetBundleManager.h"
#include "core/GameConfig.h"
#include "data/statics/LocaleUrl.h"
#include "device/AnalyticsManager.h"
#include "events/shared/StagePoints.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/cleaner/RobotCleanerManager.h"
#include "server/ServerReach.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameLastpangController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGameStarter.h"
#include "stage/display/InGameUI.h"
#include "stage/items/InGameItemManager.h"
#include "stage/items/effects/InGameItemEffector.h"
#include "stage/records/Attempt.h"
#include "stage/records/ClearBooks.h"
#include "stage/records/InGameDataManager.h"
#include "tools/AutoPlayManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "world/hud/TopCoinUI.h"
#include "world/script/WorldMapScriptEventManager.h"

static const Ref<EffectLayer>& Effects() { return LayerManager::it().EffectLayer(); }

void InGameMissionFinisher_Clear::ClearGame() {
    if (GameConfig::INGAME_MAP_EDITOR) return;
    BookClear();
    InGameItemManager::it().SetUsable(false);
    // Noted before the bonus phase begins, so it is taken from the turns left at the moment of the
    // clear.
    InGameDataManager::it().SetRemainTurnOnClear();
    WorldMapScriptEventManager::RemoveEnteranceEvent(WorldMapScriptEventManager::EEnteranceEvent::STAGE_FAILED);
    WorldMapScriptEventManager::AddEnteranceEvent(WorldMapScriptEventManager::EEnteranceEvent::STAGE_CLEAR);

    if (const auto& display = LayerManager::it().InGameUI()) display->SetUIButtonTouchable(false);
    // This also sweeps away an open fail popup. The fail controller then gets an empty answer and
    // lets the won stage stand.
    PopupManager::Instance().CloseAll();
    InGameItemManager::it().CancelClickPangEffect();
    InGameItemManager::it().Effector()->DismissTamsinSupporter();  // she is about to come again, to celebrate
    RobotCleanerManager::it().HideTargetEffect();
    LayerManager::it().BlockLayer()->Effector()->TurnOffEffects();

    // An automatic player skips the celebration: the run is counted, and the stage restarts as
    // long as more runs are required. After the last one the count is reset for the next stage.
    if (AutoPlayManager& player = AutoPlayManager::it(); GameConfig::INGAME_TESTER && player.IsOn()) {
        player.UpdateAutoPlayCount();
        if (player.PlayAgainRequired()) return _finisher.RestartGameScene();
        player.ResetAutoPlayCount();
        return ProcessClear(false);
    }
    Effects()->DisplayLevelClear(WhileThere(*this, [this] { OnLevelClearShown(); }));
}

// The very first stage has no bonus phase.
void InGameMissionFinisher_Clear::OnLevelClearShown() {
    const auto process = WhileThere(*this, [this](bool isSkipped) { ProcessClear(isSkipped); });
    BlockStableJudgeManager& judge = BlockStableJudgeManager::it();
    if (MissionManager::it().IsFirstInGameStage()) {
        // With no bonus phase to wait for, the clear is processed when the stable check calls
        // back, and counts as not skipped.
        judge.RunStableCheck(
            &_finisher, 0, [process] { process(false); }, true);
        return;
    }
    judge.Look();
    // Whether the phase was skipped is asked when it ends, since that isn't known when it starts.
    // The bonus cash is shown before the clear is processed.
    InGameController::Instance().Lastpang()->Process([self = Ref(this), process] {
        if (self) self->OnFlowLastpangEnded();
        process(InGameController::Instance().Lastpang()->IsSkipped());
    });
}

void InGameMissionFinisher_Clear::OnFlowLastpangEnded() {
    // Only the part that events add is shown: 100 collected and raised to 150 displays 50, and an
    // unchanged amount displays nothing.
    const int cash = Effects()->GetLastPangCollectedCashCount(), raised = ClearBooks::WithEvents(cash);
    if (raised != cash) Effects()->DisplayBonusCash(raised - cash, ServerStatics::LocaleUrl::GetText("TITLE_BONUS"));
}

void InGameMissionFinisher_Clear::BookClear() {
    TopCoinUI::skipRewardSfx = true;  // the last moves go on, and the coins are seen at the end
    ClearBooks::Book();
}

void InGameMissionFinisher_Clear::ProcessClear(bool isSkipped) {
    // Test builds turn off here, so they send no clear to the server and no analytics.
    if (GameConfig::INGAME_TESTER) return ClearStageOnTester(isSkipped);
    // ClearGameWithoutLastpang gets here without passing ClearGame, so the booking is asked for
    // again; it takes effect once for each attempt.
    BookClear();
    if (!InGameStarter::IsHighLevel()) AnalyticsManager::Level_N_Clear(MissionManager::it().TrimmedStageId());
    InGameDataManager::it().OnStageCleared();
    // Lives until the end of the method, so the sending and the end of the attempt both happen
    // while it exists.
    const OfflineValidationDataManager::OneChange change;  // with the calls that are kept
    SendClear(ClearBooks::GetClearServerData(Effects()->GetLastPangCollectedCashCount()), isSkipped);
    Attempt::End();
}

// These calls carry what teams and events get of the clear. The player waits briefly for their answer, and goes on
// without it; the clear itself is in the offline log, and the events' points follow.
void InGameMissionFinisher_Clear::SendClear(const Json& calls, bool isSkipped) {
    // The answer's value is ignored: success and failure both lead to the success display.
    const auto goOn = WhileThere(*this, [this, isSkipped](bool) { DisplayStageSuccess(isSkipped); });
    StagePoints::Send(ServerReach::Briefly(SimpleLoading::ShowUntil(goOn, 2)), calls);
}

// The first argument tells a cleared stage from a lost one; the fail controller passes false
// there.
static void LeaveStage() { InGameController::Instance().Flow()->MoveToWorldMap(true, false); }

void InGameMissionFinisher_Clear::DisplayStageSuccess(bool isSkipped) {
    const auto saveBundles = [] {
        using Bundles = WorldMapAssetBundleManager;
        if (!Bundles::CheckCachDataDownloadDone()) Bundles::SaveCachDataToLocal(false);
    };
    Effects()->DisplayStageSuccess(isSkipped, saveBundles, LeaveStage);
}

void InGameMissionFinisher_Clear::ClearStageOnTester(bool isSkipped) {
    InGameDataManager::it().OnStageCleared();
    Effects()->DisplayStageSuccess(isSkipped, {}, LeaveStage);
}
