#include "stage/InGameMissionFinisher_Clear.h"

#include <algorithm>

#include "assets/WorldMapAssetBundleManager.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/model/records/Error.h"
#include "data/model/records/Ranking.h"
#include "data/statics/ESystem.h"
#include "data/statics/LocaleUrl.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Mission.h"
#include "device/AnalyticsManager.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/shared/StagePoints.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/cleaner/RobotCleanerManager.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameLastpangController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGameStarter.h"
#include "stage/display/InGameUI.h"
#include "stage/items/InGameItemManager.h"
#include "stage/items/effects/InGameItemEffector.h"
#include "stage/records/InGameDataManager.h"
#include "team/TeamSystemHelper.h"
#include "tools/AutoPlayManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "world/hud/TopCoinUI.h"
#include "world/script/WorldMapScriptEventManager.h"

static constexpr int DEFAULT_RANKING_POINT = 10;

static const Ref<EffectLayer>& Effects() { return LayerManager::it().EffectLayer(); }

static bool HasAllHearts() { return ServerModel::Instance().heartSimulator->IsFull(); }

InGameMissionFinisher_Clear::InGameMissionFinisher_Clear(InGameMissionFinisher& finisher)
    : _finisher(finisher), _heartFull(!GameConfig::IsTester() && HasAllHearts()) {}

void InGameMissionFinisher_Clear::ClearGame() {
    if (GameConfig::INGAME_MAP_EDITOR) return;
    InGameItemManager::it().SetUsable(false);
    InGameDataManager::it().SetRemainTurnOnClear();
    WorldMapScriptEventManager::RemoveEnteranceEvent(WorldMapScriptEventManager::EEnteranceEvent::STAGE_FAILED);
    WorldMapScriptEventManager::AddEnteranceEvent(WorldMapScriptEventManager::EEnteranceEvent::STAGE_CLEAR);

    if (const auto& display = LayerManager::it().InGameUI()) display->SetUIButtonTouchable(false);
    PopupManager::Instance().CloseAll();
    InGameItemManager::it().CancelClickPangEffect();
    InGameItemManager::it().Effector()->DismissTamsinSupporter();  // she is about to come again, to celebrate
    RobotCleanerManager::it().HideTargetEffect();
    LayerManager::it().BlockLayer()->Effector()->TurnOffEffects();

    if (AutoPlayManager& player = AutoPlayManager::it(); GameConfig::INGAME_TESTER && player.IsOn()) {
        player.UpdateAutoPlayCount();
        if (player.PlayAgainRequired()) return _finisher.RestartGameScene();
        player.ResetAutoPlayCount();
        return ProcessClear(false);
    }
    TopCoinUI::skipRewardSfx = true;
    Effects()->DisplayLevelClear(WhileThere(*this, [this] { OnLevelClearShown(); }));
}

// The very first stage has no bonus phase.
void InGameMissionFinisher_Clear::OnLevelClearShown() {
    const auto process = WhileThere(*this, [this](bool isSkipped) { ProcessClear(isSkipped); });
    BlockStableJudgeManager& judge = BlockStableJudgeManager::it();
    if (MissionManager::it().IsFirstInGameStage()) {
        judge.RunStableCheck(
            &_finisher, 0, [process] { process(false); }, true);
        return;
    }
    judge.Look();
    InGameController::Instance().Lastpang()->Process([self = Ref(this), process] {
        if (self) self->OnFlowLastpangEnded();
        process(InGameController::Instance().Lastpang()->IsSkipped());
    });
}

// An event may multiply the coins of the bonus phase.
void InGameMissionFinisher_Clear::OnFlowLastpangEnded() {
    const int cash = Effects()->GetLastPangCollectedCashCount();
    int raised = cash;
    for (const auto* event : EventHelper::EventInstances()) raised = event->CashAtClear(raised);
    if (raised != cash) Effects()->DisplayBonusCash(raised - cash, ServerStatics::LocaleUrl::GetText("TITLE_BONUS"));
}

void InGameMissionFinisher_Clear::ProcessClear(bool isSkipped) {
    if (GameConfig::INGAME_TESTER) return ClearStageOnTester(isSkipped);
    if (!InGameStarter::IsHighLevel()) AnalyticsManager::Level_N_Clear(MissionManager::it().TrimmedStageId());
    InGameDataManager::it().OnStageCleared();
    InGameDataManager::it().SaveClearInfoCache(MissionManager::it().StageId(),
                                               Effects()->GetLastPangCollectedCashCount());
    const OfflineValidationDataManager::OneChange change;  // with the calls that are kept
    ClearStage_Recursively(GetClearServerData(), isSkipped);
}

Json InGameMissionFinisher_Clear::GetClearServerData() {
    const OfflineValidationDataManager::OneChange change;  // a kill must not leave half a clear
    const bool notOfferHeartReward = ServerModel::Instance().AreHeartsEndless() || (!_heartFull && HasAllHearts());
    Json calls = Json::Array();
    if (InGameStarter::IsHighLevel()) AddHighLevelCalls(calls, notOfferHeartReward);
    else AddStageCalls(calls, notOfferHeartReward);

    AnalyticsManager::EarnVirtualCurrency(Effects()->GetLastPangCollectedCashCount());
    InGameDataManager::it().SendStageResult(EMissionResult::CLEAR);
    InGameMissionFinisher::RequestUsedAxItemCall();
    if (InGameDataManager::it().UserflagCallRequired(calls)) calls.Add(Server::Instance().userflag({}, true));
    EventHelper::UpdateClearBatch(calls, true);
    return calls;
}

// The level of the ranking that is cleared. One that the server doesn't have yet goes up ahead of it.
static int RankedLevel(bool isOnline) {
    const ServerModel& player = ServerModel::Instance();
    const int level = std::max(1, ServerDatas::Ranking::GetMyLevel());
    std::string waiting = StagePoints::OnTheirWay(PermanentEventExtension::HIGH_LEVEL, player.highLevelSeason).level;
    if (waiting.empty()) waiting = UserFlagExtension::GetText(UserFlagExtension::HIGH_LEVEL_STAGE_CLEAR_BACKUP);
    const auto part = [&](int i) {
        return ExtensionMethod::IntValue(ExtensionMethod::PartOf(waiting, i, '_').value_or(""));
    };
    return isOnline && part(0) == player.highLevelSeason && part(2) == level ? level + 1 : level;
}

// One without a network stays in the player's flags, and goes along with the next.
void InGameMissionFinisher_Clear::AddHighLevelCalls(Json& calls, bool notOfferHeartReward) {
    const ServerModel& player = ServerModel::Instance();
    Server& server = Server::Instance();
    const int season = player.highLevelSeason, point = GetRankingPoint();
    const int cash = Effects()->GetLastPangCollectedCashCount();
    const bool isNew = !player.ranking || player.ranking->stage.empty();
    const bool isOnline = NetworkHelper::IsOnline();
    const int stage = RankedLevel(isOnline);

    calls.Add(
        server.userflag_update({}, UserFlagExtension::HIGH_LEVEL_PREV_CLEARED_STAGE, std::to_string(stage), true));
    if (isOnline) server.ranking_check_backup(calls, season);
    const int notOffer = notOfferHeartReward;
    const std::string backup = Text::Format("{0}_{1}_{2}_{3}_{4}", season, point, stage, cash, notOffer);
    if (!isOnline) {
        server.userflag_update({}, UserFlagExtension::HIGH_LEVEL_STAGE_CLEAR_BACKUP, backup, false);
        return;
    }
    calls.Add(server.ranking_update_point({}, season, point, true));
    StagePoints::Add(calls, server.ranking_stageClear({}, season, stage, cash, notOfferHeartReward, true),
                     {.event = PermanentEventExtension::HIGH_LEVEL, .round = season, .level = backup});
    const int team = TeamSystemHelper::TeamID();
    if (team >= 1) calls.Add(server.team_incScore({}, team, stage, "zaruzuzid", isNew ? 2 : 1, true));
}

void InGameMissionFinisher_Clear::AddStageCalls(Json& calls, bool notOfferHeartReward) {
    Server& server = Server::Instance();
    const int stage = MissionManager::it().TrimmedStageId();
    const Json attributes =
        Json::Object().Set("cash", std::to_string(Effects()->GetLastPangCollectedCashCount())).Set("star_cnt", "1");

    calls.Add(server.stage_attr_set({}, stage, attributes, true));
    calls.Add(server.stage_info_set({}, stage + 1, ServerStatics::Mission::GetCurrentEpisodeId(), false, true));
    calls.Add(server.stage_reward_clear({}, stage, "normal", notOfferHeartReward, true));
    const int team = TeamSystemHelper::TeamID();
    if (team >= 1 && NetworkHelper::IsOnline())
        StagePoints::Add(calls, server.team_incScore({}, team, stage, "normal", 1, true));
}

int InGameMissionFinisher_Clear::GetRankingPoint() const {
    const std::string list = ExtensionMethod::Get(Statics::Instance().systems, ESystem::INGAME_RANKING_SCORE_NEW, "");
    if (list.empty()) return DEFAULT_RANKING_POINT;
    const auto points = Text::Split(list, ",");
    const int streak = InGameDataManager::it().GetWinningStreakCount();
    return ExtensionMethod::IntValue(points[size_t(std::clamp(streak - 1, 0, int(points.size()) - 1))]);
}

// These calls carry what teams and events get of the clear. When the server refuses or fails at them, or can't be
// reached after some tries, the player goes on without it; the clear itself is in the offline log, and the events'
// points follow.
void InGameMissionFinisher_Clear::ClearStage_Recursively(Json calls, bool isSkipped, int triesLeft) {
    const auto onAnswered = WhileThere(*this, [this, isSkipped, triesLeft](bool isTaken) {
        const bool mayHelpToTryAgain = ServerFailure::IsAnswerLost() && !KeptCalls::ArePutOff();
        if (isTaken || !mayHelpToTryAgain || triesLeft <= 1) return DisplayStageSuccess(isSkipped);
        const auto sendAgain =
            WhileThere(*this, [this, isSkipped, triesLeft] { ClearStage_Recursively({}, isSkipped, triesLeft - 1); });
        SimplePopup::Alert("E_NETWORK_ERROR_IN_STAGECLEAR", sendAgain, {}, true);
    });
    const auto onTried = SimpleLoading::ShowUntil(onAnswered, 2);
    if (calls) StagePoints::Send(onTried, calls);
    else KeptCalls::SendAgain(onTried);
}

static void LeaveStage() { InGameController::Instance().Flow()->MoveToWorldMap(true, false); }

void InGameMissionFinisher_Clear::DisplayStageSuccess(bool isSkipped) {
    const auto saveBundles = [] {
        using Bundles = WorldMapAssetBundleManager;
        if (!Bundles::CheckCachDataDownloadDone()) Bundles::SaveCachDataToLocal(false);
    };
    Effects()->DisplayStageSuccess(isSkipped, saveBundles, LeaveStage);
    InGameDataManager::it().RemoveClearInfoCache();
}

void InGameMissionFinisher_Clear::ClearStageOnTester(bool isSkipped) {
    InGameDataManager::it().OnStageCleared();
    Effects()->DisplayStageSuccess(isSkipped, {}, LeaveStage);
}
