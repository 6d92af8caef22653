#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "data/statics/events/Events.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/EventHelper.h"
#include "events/tube/EveryoneTube.h"
#include "server/KeptCalls.h"
#include "server/PopupNetworkUnavailable.h"
#include "server/ServerFailure.h"
#include "stage/InGameStarter.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"
#include "ui/popup/PopupManager.h"

static std::string StoredText(const char* key) { return LocalDataManager::Instance().GetUserData<std::string>(key); }

// Saved with the number that follows it.
static void StoreText(const char* key, std::string text) {
    LocalDataManager::Instance().SetUserData<std::string>(key, std::move(text), false);
}

// The clear

void InGameDataManager::SaveClearInfoCache(const std::string& stageId, int cashCount) {
    if (InGameStarter::IsHighLevel() || EveryoneTubeManager::it().IsPlaying()) return;
    StoreText(ELOCAL_DATA_KEY::INGAME_DATA_CACHED_CLEAR_INFO_STAGE_ID, stageId);
    Store(ELOCAL_DATA_KEY::INGAME_DATA_CACHED_CLEAR_INFO_EP_ID, _currentEpId, false);
    Store(ELOCAL_DATA_KEY::INGAME_DATA_CACHED_CLEAR_INFO_CASH_CNT, cashCount);
}

void InGameDataManager::RemoveClearInfoCache() {
    StoreText(ELOCAL_DATA_KEY::INGAME_DATA_CACHED_CLEAR_INFO_STAGE_ID, "");
    Store(ELOCAL_DATA_KEY::INGAME_DATA_CACHED_CLEAR_INFO_EP_ID, 0, false);
    Store(ELOCAL_DATA_KEY::INGAME_DATA_CACHED_CLEAR_INFO_CASH_CNT, 0);
}

bool InGameDataManager::HasCachedClearInfo() const {
    return GetCashedClearInfoEpId() >= 1 && !ExtensionMethod::IsNullOrEmpty(GetCashedClearInfoStageId());
}

std::string InGameDataManager::GetCashedClearInfoStageId() const {
    return StoredText(ELOCAL_DATA_KEY::INGAME_DATA_CACHED_CLEAR_INFO_STAGE_ID);
}

int InGameDataManager::GetCashedClearInfoEpId() const {
    return Stored(ELOCAL_DATA_KEY::INGAME_DATA_CACHED_CLEAR_INFO_EP_ID);
}

int InGameDataManager::GetCachedClearInfoCashCount() const {
    return Stored(ELOCAL_DATA_KEY::INGAME_DATA_CACHED_CLEAR_INFO_CASH_CNT);
}

// The tube run

static void StoreNewTubeRun(int race, std::string campaign, std::string gameKey) {
    StoreText(ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_EVENT_CAMPAIGN, std::move(campaign));
    StoreText(ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_GAME_KEY, std::move(gameKey));
    StoreText(ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_COLLECTED_ITEM, "");
    LocalDataManager::Instance().SetUserData<int>(ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_POINT, 0, false);
    LocalDataManager::Instance().SetUserData<int>(ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_RACE_ID, race, true);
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
    const auto has = [](const char* key) { return !ExtensionMethod::IsNullOrEmpty(StoredText(key)); };
    if (!has(ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_EVENT_CAMPAIGN)) return false;
    const auto event =
        ServerStatics::Events::GetByCampaign(StoredText(ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_EVENT_CAMPAIGN));
    if (!event || ServerModel::Instance().localServerTime() >= DateTime::Parse(event->ui_out).value_or(DateTime()))
        return false;
    return Stored(ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_RACE_ID) >= 1 &&
           has(ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_GAME_KEY) &&
           (Stored(ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_POINT) >= 1 ||
            has(ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_COLLECTED_ITEM));
}

// Without a network it stays in the cache. Once it was sent, a further try repeats it.
void InGameDataManager::SendEveryoneTubeResult(Json calls, std::function<void()> onDone) {
    if (calls && calls.Count() == 0) return onDone();
    const bool isOnline = NetworkHelper::IsOnline();
    const auto onAnswer = [unsent = isOnline ? Json() : calls, onDone](const Parameters& answer) {
        if (!answer.Get<bool>(PopupNetworkUnavailable::EParam::B_IS_RETRY, false)) return onDone();
        SendEveryoneTubeResult(unsent, onDone);
    };
    const auto onSent = [onAnswer, onDone, isOnline](bool isSent) {
        const bool mayHelpToTryAgain = !isOnline || (ServerFailure::IsAnswerLost() && !KeptCalls::ArePutOff());
        if (isSent || !mayHelpToTryAgain) return onDone();
        PopupManager& popups = PopupManager::Instance();
        const bool isLastOneClosing = bool(popups.GetPopup<PopupNetworkUnavailable>());
        if (isLastOneClosing) popups.Reserve<PopupNetworkUnavailable>({}, onAnswer);
        else popups.Show<PopupNetworkUnavailable>({}, onAnswer);
    };
    if (!isOnline) onSent(false);
    else if (calls) EventHelper::EveryoneTube::SendResult(calls, onSent);
    else KeptCalls::SendAgain(onSent);
}
