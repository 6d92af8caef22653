#include "stage/records/ClearBooks.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/ResourceName.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Ranking.h"
#include "data/statics/service/OfflineAction.h"
#include "data/statics/world/Mission.h"
#include "device/AnalyticsManager.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/shared/StagePoints.h"
#include "puzzle/goals/MissionManager.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "server/offline/UploadOfflineLog.h"
#include "stage/InGameLastpangController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGameStarter.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameDataManager.h"
#include "stage/records/StageGifts.h"
#include "storage/LocalDataManager.h"
#include "team/TeamSystemHelper.h"

int ClearBooks::WithEvents(int cash) {
    for (const auto* event : EventHelper::EventInstances()) cash = event->CashAtClear(cash);
    return cash;
}

int ClearBooks::GetRankingPoint() {
    constexpr int USUAL_POINT = 10;
    const std::string list = INGAME_RANKING_SCORE_NEW();
    if (list.empty()) return USUAL_POINT;
    const auto points = Text::Split(list, ",");
    const int streak = InGameDataManager::it().GetWinningStreakCount();
    return ExtensionMethod::IntValue(points[size_t(std::clamp(streak - 1, 0, int(points.size()) - 1))]);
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
    const std::string backup = Text::Format("{0}_{1}_{2}_{3}_{4}", ServerModel::Instance().highLevelSeason,
                                            ClearBooks::GetRankingPoint(), level, cash, int(!Attempt::IsHeartDue()));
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

void ClearBooks::Book() {
    if (GameConfig::IsTester()) return;
    if (!Attempt::IsOn() || Attempt::IsWon()) return;  // a run of the tube has none
    Book(WithEvents(InGameLastpangController::SureCoins()), Attempt::IsHeartDue(), TeamThatScores());
}

void ClearBooks::Book(int cash, bool isHeartDue, int team) {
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

// When the last moves are over

Json ClearBooks::GetClearServerData(int cash) {
    using ServerStatics::OfflineAction;
    InGameDataManager& record = InGameDataManager::it();
    Json calls = Json::Array();
    if (NetworkHelper::IsOnline()) StagePoints::AddForTeam(calls);
    if (InGameStarter::IsHighLevel()) {
        NoteLevel(UserFlagExtension::HIGH_LEVEL_PREV_CLEARED_STAGE.Get(), cash);
        if (NetworkHelper::IsOnline())
            Server::Instance().ranking_check_backup(calls, ServerModel::Instance().highLevelSeason);
    } else if (const int added = cash - record.GetCachedClearInfoCashCount(); added > 0) {
        OfflineValidationDataManager::Instance().UpdateOfflineLog(OfflineAction::ID_GET_CASH_GAME,
                                                                  OfflineAction::TYPE_CASH, 0, added, true);
        record.SetCachedClearCash(cash);
    }
    AnalyticsManager::EarnVirtualCurrency(cash);
    record.SendStageResult(EMissionResult::CLEAR);
    InGameMissionFinisher::RequestUsedAxItemCall();
    if (InGameDataManager::UserflagCallRequired(calls)) calls.Add(Server::Instance().userflag({}, true));
    EventHelper::UpdateLastMovesBatch(calls);
    return calls;
}

// At the next start

bool ClearBooks::BookLost() {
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
        FinishCutShort();
    }
    return isAnyLost;
}

bool ClearBooks::FinishCutShort() {
    if (!Attempt::IsWon()) return false;
    Attempt::End();
    return true;
}

void ClearBooks::SendTeamPoints() {
    Json calls = Json::Array();
    StagePoints::AddForTeam(calls);
    if (calls.Count() > 0) StagePoints::Send({}, calls);
}
