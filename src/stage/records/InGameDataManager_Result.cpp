#include <algorithm>

#include "core/GameConfig.h"
#include "core/ResourceName.h"
#include "data/PTEnums.h"
#include "engine/Time.h"
#include "engine/values/DateTime.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/shared/StagePoints.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/goals/MissionManager.h"
#include "server/ApiSpec.h"
#include "server/Server.h"
#include "server/ServerReach.h"
#include "server/ServerRequestManager.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "stage/InGame.h"
#include "stage/InGameController.h"
#include "stage/events/InGameEventManager.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameDataManager.h"
#include "stage/records/InGameSupporterManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "storage/ELOCAL_DATA_KEY.h"

void InGameDataManager::EndAttempt(EMissionResult result) {
    InGame::IsGamePlaying = false;
    _lastGameResult = result == EMissionResult::CLEAR ? 1 : 0;
    if (_startTime > 0) _playTime = Time::real - _startTime - _leaveTime;
}

void InGameDataManager::OnStageCleared() {
    EndAttempt(EMissionResult::CLEAR);
    OnGoalsMet();
}

void InGameDataManager::OnGoalsMet() {
    if (std::exchange(_areGoalsMet, true)) return;
    _lastFailCount = GetStageFailCount();
    ForgetAttempts();
    SetRankingEventLocalData(true);
    InGameSupporterManager::it().UpdatePoint(EMissionResult::CLEAR);
}

// The stage is left whether the events' calls arrive or not.
void InGameDataManager::OnStageFailed(EMissionResult result, std::function<void()> onRecorded) {
    const bool isQuit = result == EMissionResult::QUIT;
    const auto finish = [onRecorded = std::move(onRecorded)] {
        if (onRecorded) onRecorded();
    };
    EndAttempt(result);
    if (const auto checker = InGameController::Instance().MissionChecker()) checker->GiveUp();
    SendStageResult(result);  // with the failures before this one

    Json calls = Json::Array();
    if (EveryoneTubeManager::it().IsPlaying()) {
        auto* tube = EventHelper::GetEventBaseByEventId(PermanentEventExtension::EVERYONE_TUBE_EVENT);
        if (isQuit) tube->UpdateExit(calls);
        else tube->UpdateFail(calls, false);
        return SendEveryoneTubeResult(calls, finish);
    }

    if (isQuit) ELOCAL_DATA_KEY::INGAME_DATA_STAGE_QUIT_COUNT.Set(GetStageQuitCount() + 1);
    else ELOCAL_DATA_KEY::INGAME_DATA_STAGE_FAIL_COUNT.Set(GetStageFailCount() + 1);
    SetRankingEventLocalData(false);
    InGameSupporterManager::it().UpdatePoint(EMissionResult::FAIL);

    if (!GameConfig::INGAME_TESTER) {
        const OfflineValidationDataManager::OneChange change(false);
        if (isQuit) EventHelper::UpdateExitBatch(calls);
        else EventHelper::UpdateFailBatch(calls);
        Attempt::End();
    }
    if (calls.Count() == 0) return finish();
    if (UserflagCallRequired(calls)) calls.Add(Server::Instance().userflag({}, true));
    StagePoints::Send(ServerReach::Briefly([finish](bool) { finish(); }), calls);
}

bool InGameDataManager::UserflagCallRequired(const Json& calls) {
    const auto countOf = [&calls](EServerMethod method) {
        const std::string path = "/" + ApiSpec::PathOf(method);
        int count = 0;
        for (const Json call : calls.Items()) count += call["api"].View() == path;
        return count;
    };
    return countOf(EServerMethod::USERFLAG) == 0 && countOf(EServerMethod::USERFLAG_UPDATE) > 1;
}

// The statistics

void InGameDataManager::SendStageResult(EMissionResult result) const {
    const EveryoneTubeManager& tube = EveryoneTubeManager::it();
    const std::string text = ConvertStageResult(result);
    const std::string message =
        tube.IsPlaying()
            ? Text::Format("stage/{0}/tube/{1}/{2}", text, tube.CurrentLevel(),
                           ResourceName::GetReverseStageID(tube.CurrentStageName()))
            : Text::Format("stage/{0}/s{1}/{2}", text, _currentEpId, MissionManager::it().TrimmedStageId());
    if (GameConfig::INGAME_TESTER) logs_stats({}, message, GetStageResultJsonData(result), false);
    else Server::Instance().logs_stats({}, message, GetStageResultJsonData(result), false);
}

ServerDatas::Batch InGameDataManager::logs_stats(std::function<void(bool)> callback, const std::string& msg,
                                                 const Json& vars, bool isBatch) const {
    ServerRequestManager& requests = ServerRequestManager::Instance();
    requests.ClearParam();
    requests.AddParam(EServerRequestParameter::USER_ID, _inGameTesterUserId);
    requests.AddParam(EServerRequestParameter::MSG, msg);
    requests.AddParam(EServerRequestParameter::VARS, vars ? vars.Write() : "");
    return requests.RequestAPI(std::move(callback), EServerMethod::LOGS_STATS, isBatch);
}

std::string InGameDataManager::ConvertStageResult(EMissionResult result) {
    switch (result) {
        case EMissionResult::CLEAR: return "win";
        case EMissionResult::FAIL: return "fail";
        case EMissionResult::QUIT: return "quit";
        default: return "";
    }
}

static Json GoalsLeft() {
    Json goals = Json::Object();
    for (const auto& [goal, count] : MissionManager::it().GetRemainMissionCount()) goals.Set(Text::From(goal), count);
    return goals;
}

static Json BoostersUsed() {
    using namespace PTEnums;
    static constexpr std::pair<const char*, int> KEYS[] = {{"AX", INGAME_AX},          {"PO", INGAME_PLAY_ON_TICKET},
                                                           {"CR", INGAME_ZUDAVU},      {"SK", INGAME_SKUNK},
                                                           {"CL", INGAME_RED_CLEANER}, {"FW", INGAME_FERROW}};
    Json used = Json::Object();
    for (const auto& [key, item] : KEYS) used.Set(key, InGameItemManager::it().GetItemUsedCount(item));
    return used;
}

static Json EventsInStage() {
    Json events = Json::Object();
    for (const auto* event : EventHelper::EventsInOrder(&EventHelper::EventFacts::inStage))
        event->AddToStageRecord(events);
    return events;
}

Json InGameDataManager::GetStageResultJsonData(EMissionResult result) const {
    if (ConvertStageResult(result).empty()) return {};
    const bool isCleared = result == EMissionResult::CLEAR;

    Json record = Json::Object();
    record.Set("LOGTYPE", "INGAME_RESULT").Set("CREATED", DateTime::Now().ToText());
    record.Set("USER_ID", GameConfig::INGAME_TESTER ? _inGameTesterUserId : ServerRequestManager::Instance().userId());
    record.Set("STAGE", MissionManager::it().TrimmedStageId()).Set("WORLD", _currentEpId);
    record.Set("RESULT", ConvertStageResult(result));

    // Turns used, remaining and added; then the special blocks that were created.
    record.Set(HasUsedItem(false) ? "TU_ITEM" : "TU", _play.usedAtClear).Set("TR", _play.remainAtClear);
    record.Set("TA", GetUsedItemCount(PTEnums::INGAME_PLUS_TURN));
    record.Set("2*2C", GetCreatedSpecialBlockType(EBlockType::SPECIAL_CROSS)).Set("4C", GetCreatedTacoCount(false));
    record.Set("5C", GetCreatedSpecialBlockType(EBlockType::SPECIAL_MATCH_LT));
    record.Set("6C", GetCreatedSpecialBlockType(EBlockType::SPECIAL_RAINBOW));
    record.Set("RC", GetCreatedSpecialBlockType(EBlockType::SPECIAL_CLEANER));
    if (const int block = InGameEventManager::it().GetRunningEventGaugeBlockId(); block > 0)
        record.Set("EC", GetCreatedSpecialBlockType(block));

    record.Set("FC", isCleared ? _lastFailCount : GetStageFailCount());
    if (!isCleared) record.Set("RM", GoalsLeft());
    record.Set("ITEMS", BoostersUsed()).Set("CASH", GetUsedCashAmount());
    record.Set("SPT", InGameSupporterManager::it().GetCurrentPoint());
    if (_playTime > 0) record.Set("PLAY_TIME", int(_playTime));
    if (const Json events = EventsInStage(); events.Count() > 0) record.Set("EVENT_INFO", events);
    return record;
}
