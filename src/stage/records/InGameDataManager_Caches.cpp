#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "data/statics/events/Events.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/tube/EveryoneTube.h"
#include "server/KeptCalls.h"
#include "server/OfflineNotice.h"
#include "server/ServerFailure.h"
#include "stage/InGameStarter.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"
#include "storage/Stored.h"

// The clears

// "STAGE_5:1:50:0,STAGE_6:1:62:3,": stage, world, coins and team; the oldest first
static constexpr PlayerValue<std::string> NOTED_CLEARS{"EARLIER_CLEARS"};

namespace LastVersion {
// It kept the last clear apart from those before.
using ELOCAL_DATA_KEY::INGAME_DATA_CACHED_CLEAR_INFO_STAGE_ID, ELOCAL_DATA_KEY::INGAME_DATA_CACHED_CLEAR_INFO_EP_ID,
    ELOCAL_DATA_KEY::INGAME_DATA_CACHED_CLEAR_INFO_CASH_CNT;
static constexpr PlayerValue<int> CLEAR_FOR_TEAM{"CLEAR_FOR_TEAM"};

static InGameDataManager::ClearNote Note() {
    return {INGAME_DATA_CACHED_CLEAR_INFO_STAGE_ID.Get(), INGAME_DATA_CACHED_CLEAR_INFO_EP_ID.Get(),
            INGAME_DATA_CACHED_CLEAR_INFO_CASH_CNT.Get(), CLEAR_FOR_TEAM.Get()};
}
}  // namespace LastVersion

static void NoteClears(const std::vector<InGameDataManager::ClearNote>& clears) {
    const LocalDataManager::OneChange change;
    std::string list;
    for (const auto& [stage, episode, cash, team] : clears)
        list += Text::Format("{0}:{1}:{2}:{3},", stage, episode, cash, team);
    NOTED_CLEARS.Set(list);
    LastVersion::INGAME_DATA_CACHED_CLEAR_INFO_STAGE_ID.Forget();
}

std::vector<InGameDataManager::ClearNote> InGameDataManager::NotedClears() const {
    std::vector<ClearNote> clears;
    for (const std::string& clear : Text::Split(NOTED_CLEARS.Get(), ',')) {
        const auto parts = Text::Split(clear, ':');
        const auto number = [&](size_t i) { return i < parts.size() ? ExtensionMethod::IntValue(parts[i]) : 0; };
        clears.push_back({parts.front(), number(1), number(2), number(3)});
    }
    clears.push_back(LastVersion::Note());
    std::erase_if(clears, [](const ClearNote& clear) {
        return clear.episode < 1 || ExtensionMethod::IsNullOrEmpty(clear.stageId);
    });
    return clears;
}

static InGameDataManager::ClearNote LastClear() {
    const auto clears = InGameDataManager::it().NotedClears();
    return clears.empty() ? InGameDataManager::ClearNote() : clears.back();
}

void InGameDataManager::SaveClearInfoCache(const std::string& stageId, int cashCount, int team) {
    if (InGameStarter::IsHighLevel() || EveryoneTubeManager::it().IsPlaying()) return;
    auto clears = NotedClears();
    if (!clears.empty() && clears.back().stageId == stageId) clears.pop_back();
    clears.push_back({stageId, _currentEpId, cashCount, team});
    NoteClears(clears);
}

void InGameDataManager::SetCachedClearCash(int cashCount) {
    auto clears = NotedClears();
    if (clears.empty()) return;
    clears.back().cash = cashCount;
    NoteClears(clears);
}

void InGameDataManager::RemoveClearInfoCache() { NoteClears({}); }
bool InGameDataManager::HasCachedClearInfo() const { return !NotedClears().empty(); }
std::string InGameDataManager::GetCashedClearInfoStageId() const { return LastClear().stageId; }
int InGameDataManager::GetCashedClearInfoEpId() const { return LastClear().episode; }
int InGameDataManager::GetCachedClearInfoCashCount() const { return LastClear().cash; }

// The tube run

// Also with nothing. Else that one would count as not played.
static constexpr PlayerValue<bool> HAS_TUBE_RUN_ENDED{"TUBE_USER_LAST_PLAYED_HAS_ENDED"};

static void StoreNewTubeRun(int race, std::string campaign, std::string gameKey) {
    const LocalDataManager::OneChange change;
    HAS_TUBE_RUN_ENDED.Forget();
    ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_EVENT_CAMPAIGN.Set(std::move(campaign));
    ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_GAME_KEY.Set(std::move(gameKey));
    ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_COLLECTED_ITEM.Set("");
    ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_POINT.Set(0);
    ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_RACE_ID.Set(race);
}

// An earlier result has gone out with the request for this run.
void InGameDataManager::CacheEveryoneTubeCoreData() {
    const ServerModel& player = ServerModel::Instance();
    const int race = player.tube_info ? ExtensionMethod::IntValue(player.tube_info->race_id)
                                      : EventHelper::EveryoneTube::It().GetRaceID();
    StoreNewTubeRun(race, EveryoneTubeManager::it().GetEventCampaign(),
                    player.tube_user_info ? player.tube_user_info->game_key : "");
}

void InGameDataManager::RemoveEveryoneTubeCache() { StoreNewTubeRun(-1, "", ""); }

bool InGameDataManager::HasCachedEveryoneTubeInfo() const {
    const auto has = [](const PlayerValue<std::string>& text) { return !ExtensionMethod::IsNullOrEmpty(text.Get()); };
    if (!has(ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_EVENT_CAMPAIGN)) return false;
    const auto event =
        ServerStatics::Events::GetByCampaign(ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_EVENT_CAMPAIGN.Get());
    if (!event || ServerModel::Instance().localServerTime() >= DateTime::Parse(event->ui_out).value_or(DateTime()))
        return false;
    return ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_RACE_ID.Get() >= 1 &&
           has(ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_GAME_KEY) &&
           (HAS_TUBE_RUN_ENDED.Get() || ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_POINT.Get() >= 1 ||
            has(ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_COLLECTED_ITEM));
}

// Without a network it stays in the cache. Once it was sent, a further try repeats it.
void InGameDataManager::SendEveryoneTubeResult(Json calls, std::function<void()> onDone) {
    if (calls && calls.Count() == 0) return onDone();
    if (calls) HAS_TUBE_RUN_ENDED.Set(true);
    const bool isOnline = NetworkHelper::IsOnline();
    const auto onAnswer = [unsent = isOnline ? Json() : calls, onDone](bool isRetry) {
        if (!isRetry) return onDone();
        SendEveryoneTubeResult(unsent, onDone);
    };
    const auto onSent = [onAnswer, onDone, isOnline](bool isSent) {
        const bool mayHelpToTryAgain = !isOnline || (ServerFailure::IsAnswerLost() && !KeptCalls::ArePutOff());
        if (isSent || !mayHelpToTryAgain) return onDone();
        OfflineNotice::Ask({}, onAnswer);
    };
    if (!isOnline) onSent(false);
    else if (calls) EventHelper::EveryoneTube::SendResult(calls, onSent);
    else KeptCalls::SendAgain(onSent);
}
