#include "stage/InGameMissionFinisher_Clear.h"

#include <algorithm>
#include <utility>

#include "assets/WorldMapAssetBundleManager.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/ResourceName.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Error.h"
#include "data/model/records/Ranking.h"
#include "data/statics/LocaleUrl.h"
#include "data/statics/service/OfflineAction.h"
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
#include "server/Server.h"
#include "server/ServerReach.h"
#include "server/UnseenRewards.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "server/offline/UploadOfflineLog.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameLastpangController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGameStarter.h"
#include "stage/display/InGameUI.h"
#include "stage/items/InGameItemManager.h"
#include "stage/items/effects/InGameItemEffector.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameDataManager.h"
#include "stage/records/StageGifts.h"
#include "storage/LocalDataManager.h"
#include "team/TeamSystemHelper.h"
#include "tools/AutoPlayManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "world/hud/TopCoinUI.h"
#include "world/script/WorldMapScriptEventManager.h"

static constexpr int DEFAULT_RANKING_POINT = 10;

static const Ref<EffectLayer>& Effects() { return LayerManager::it().EffectLayer(); }

void InGameMissionFinisher_Clear::ClearGame() {
    if (GameConfig::INGAME_MAP_EDITOR) return;
    BookClear();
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

// An event may multiply the coins of a clear.
static int Raised(int cash) {
    for (const auto* event : EventHelper::EventInstances()) cash = event->CashAtClear(cash);
    return cash;
}

void InGameMissionFinisher_Clear::OnFlowLastpangEnded() {
    const int cash = Effects()->GetLastPangCollectedCashCount(), raised = Raised(cash);
    if (raised != cash) Effects()->DisplayBonusCash(raised - cash, ServerStatics::LocaleUrl::GetText("TITLE_BONUS"));
}

// When the goals are met

static void BookStage(int stage, int cash, bool isHeartDue) {
    Server& server = Server::Instance();
    const Json attributes = Json::Object().Set("cash", std::to_string(cash)).Set("star_cnt", "1");
    server.stage_attr_set({}, stage, attributes, true);
    server.stage_info_set({}, stage + 1, ServerStatics::Mission::GetCurrentEpisodeId(), false, true);
    server.stage_reward_clear({}, stage, "normal", !isHeartDue, true);
    UnseenRewards::Add(StageGifts::SOURCE, StageGifts::Boosters(stage));
}

// A level of the ranking lies in a flag until the server has it: "season_points_level_cash_noHeart".
static void NoteLevel(int level, int cash) {
    const std::string backup =
        Text::Format("{0}_{1}_{2}_{3}_{4}", ServerModel::Instance().highLevelSeason,
                     InGameMissionFinisher_Clear::GetRankingPoint(), level, cash, int(!Attempt::IsHeartDue()));
    UserFlagExtension::HIGH_LEVEL_STAGE_CLEAR_BACKUP.Set(backup);
}

// The level that is cleared. One that the server doesn't have yet goes up ahead of it.
static int TakeLevel() {
    const ServerModel& player = ServerModel::Instance();
    const int season = player.highLevelSeason, level = std::max(1, ServerDatas::Ranking::GetMyLevel());
    if (!NetworkHelper::IsOnline()) return level;
    Json earlier = Json::Array();
    Server::Instance().ranking_check_backup(earlier, season);
    if (earlier.Count() > 0) StagePoints::Send({}, earlier);
    const std::string waiting = StagePoints::OnTheirWay(PermanentEventExtension::HIGH_LEVEL, season).level;
    const auto part = [&](int i) {
        return ExtensionMethod::IntValue(ExtensionMethod::PartOf(waiting, i, '_').value_or(""));
    };
    return part(0) == season && part(2) >= level ? part(2) + 1 : level;
}

// A clear without a network brings the team nothing.
static int TeamThatScores() { return NetworkHelper::IsOnline() ? TeamSystemHelper::TeamID() : 0; }

static void EarnForTeam(int team, int stage, const char* type, int points) {
    if (team >= 1) StagePoints::EarnForTeam(Server::Instance().team_incScore({}, team, stage, type, points, true));
}

void InGameMissionFinisher_Clear::BookClear() {
    TopCoinUI::skipRewardSfx = true;  // the last moves go on, and the coins are seen at the end
    if (GameConfig::IsTester() || Attempt::IsWon()) return;
    Book(Raised(InGameLastpangController::SureCoins()), Attempt::IsHeartDue(), TeamThatScores());
}

void InGameMissionFinisher_Clear::Book(int cash, bool isHeartDue, int team) {
    {
        const OfflineValidationDataManager::OneChange change;  // a kill must not leave half a clear
        InGameDataManager& record = InGameDataManager::it();
        record.OnGoalsMet();
        record.SaveClearInfoCache(MissionManager::it().StageId(), cash, team);
        if (InGameStarter::IsHighLevel()) {
            const auto& ranking = ServerModel::Instance().ranking;
            const bool isNew = !ranking || ranking->stage.empty();
            const int level = TakeLevel();
            UserFlagExtension::HIGH_LEVEL_PREV_CLEARED_STAGE.Set(level);
            NoteLevel(level, cash);
            EarnForTeam(team, level, "zaruzuzid", isNew ? 2 : 1);
        } else {
            const int stage = MissionManager::it().TrimmedStageId();
            BookStage(stage, cash, isHeartDue);
            EarnForTeam(team, stage, "normal", 1);
        }
        Attempt::OnWon();
        Json flagsOnly = Json::Array();  // the server hears of them at the end
        EventHelper::UpdateClearBatch(flagsOnly, true);
    }
    UploadOfflineLog();
}

bool InGameMissionFinisher_Clear::BookLostClears() {
    const LocalDataManager::OneChange notes;  // the old ones stay until the log has the clears
    const OfflineValidationDataManager::OneChange change;
    const auto clears = InGameDataManager::it().NotedClears();
    const auto isLost = [](const InGameDataManager::ClearNote& clear) {
        return ResourceName::GetReverseStageID(clear.stageId) == ServerModel::Instance().currentStage();
    };
    if (std::ranges::any_of(clears, isLost)) Attempt::BeginForNotedClear();
    const bool isHeartDue = Attempt::IsOn() && Attempt::IsHeartDue();  // else its price is lost as well
    bool isAnyLost = false;
    for (const InGameDataManager::ClearNote& clear : clears) {
        if (!isLost(clear)) continue;
        if (!std::exchange(isAnyLost, true)) InGameDataManager::it().RemoveClearInfoCache();
        InGameStarter::Load(clear.stageId, clear.episode);
        MissionManager::it().SetWorldId(clear.episode);
        MissionManager::it().SetStageId(clear.stageId);
        const bool isOfLastAttempt = &clear == &clears.back();
        Book(clear.cash, isOfLastAttempt && isHeartDue, clear.team);
        FinishCutShortClear();
    }
    return isAnyLost;
}

bool InGameMissionFinisher_Clear::FinishCutShortClear() {
    if (!Attempt::IsWon()) return false;
    Attempt::End();
    return true;
}

void InGameMissionFinisher_Clear::SendTeamPoints() {
    Json calls = Json::Array();
    StagePoints::AddForTeam(calls);
    if (calls.Count() > 0) StagePoints::Send({}, calls);
}

// When the last moves are over

void InGameMissionFinisher_Clear::ProcessClear(bool isSkipped) {
    if (GameConfig::INGAME_TESTER) return ClearStageOnTester(isSkipped);
    BookClear();
    if (!InGameStarter::IsHighLevel()) AnalyticsManager::Level_N_Clear(MissionManager::it().TrimmedStageId());
    InGameDataManager::it().OnStageCleared();
    const OfflineValidationDataManager::OneChange change;  // with the calls that are kept
    SendClear(GetClearServerData(), isSkipped);
    Attempt::End();
}

Json InGameMissionFinisher_Clear::GetClearServerData() {
    using ServerStatics::OfflineAction;
    const int cash = Effects()->GetLastPangCollectedCashCount();
    Json calls = Json::Array();
    if (NetworkHelper::IsOnline()) StagePoints::AddForTeam(calls);
    if (InGameStarter::IsHighLevel()) {
        NoteLevel(UserFlagExtension::HIGH_LEVEL_PREV_CLEARED_STAGE.Get(), cash);
        if (NetworkHelper::IsOnline())
            Server::Instance().ranking_check_backup(calls, ServerModel::Instance().highLevelSeason);
    } else if (const int added = cash - InGameDataManager::it().GetCachedClearInfoCashCount(); added > 0) {
        OfflineValidationDataManager::Instance().UpdateOfflineLog(OfflineAction::ID_GET_CASH_GAME,
                                                                  OfflineAction::TYPE_CASH, 0, added, true);
        InGameDataManager::it().SetCachedClearCash(cash);
    }
    AnalyticsManager::EarnVirtualCurrency(cash);
    InGameDataManager::it().SendStageResult(EMissionResult::CLEAR);
    InGameMissionFinisher::RequestUsedAxItemCall();
    if (InGameDataManager::it().UserflagCallRequired(calls)) calls.Add(Server::Instance().userflag({}, true));
    EventHelper::UpdateLastMovesBatch(calls);
    return calls;
}

int InGameMissionFinisher_Clear::GetRankingPoint() {
    const std::string list = INGAME_RANKING_SCORE_NEW();
    if (list.empty()) return DEFAULT_RANKING_POINT;
    const auto points = Text::Split(list, ",");
    const int streak = InGameDataManager::it().GetWinningStreakCount();
    return ExtensionMethod::IntValue(points[size_t(std::clamp(streak - 1, 0, int(points.size()) - 1))]);
}

// These calls carry what teams and events get of the clear. The player waits briefly for their answer, and goes on
// without it; the clear itself is in the offline log, and the events' points follow.
void InGameMissionFinisher_Clear::SendClear(const Json& calls, bool isSkipped) {
    const auto goOn = WhileThere(*this, [this, isSkipped](bool) { DisplayStageSuccess(isSkipped); });
    StagePoints::Send(ServerReach::Briefly(SimpleLoading::ShowUntil(goOn, 2)), calls);
}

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
