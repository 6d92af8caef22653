#include "events/tube/EveryoneTube.h"

#include <algorithm>
#include <cmath>

#include "account/SNS.h"
#include "core/ExtensionMethod.h"
#include "core/lists/StringHelper.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/Unasked.h"
#include "core/routines/WaitForAnswer.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/tube/Diru1TubeTier.h"
#include "device/adverts/ADsWrapper.h"
#include "device/push/PushNotificationController.h"
#include "engine/Log.h"
#include "engine/SingleValue.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "events/quillon/QuillonQuestManager.h"
#include "events/shared/StagePoints.h"
#include "events/tube/PopupEveryoneTube.h"
#include "events/tube/TubePause.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "server/UnseenRewards.h"
#include "stage/InGameStarter.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "storage/Stored.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "world/hud/WorldMapUI.h"

using ExtensionMethod::IntValue;

namespace EventHelper {

static constexpr RoundValue<bool> IS_INTRODUCED{"TUBE_INTRODUCED", EKeyOf::ONE_EVENT};  // it came by itself

static constexpr Setting TUBE_MIN_STAGE{"tube_min_stage", 10};  // the stage from which the tube is open

int EveryoneTube::HurdleLevel() const { return std::max(EventBase::HurdleLevel(), TUBE_MIN_STAGE()); }

int EveryoneTube::GetRaceID() const {
    const Rounds seasons = RunningOrInRewardTime();
    return seasons.empty() ? 0 : seasons.front()->subevent_id;
}

std::shared_ptr<ServerDatas::TubeInfo> EveryoneTube::Entry(int raceId) {
    const auto& entry = ServerModel::Instance().tube_info;
    return entry && IntValue(entry->race_id) == raceId ? entry : nullptr;
}

// The last run may have brought its likes after the entry came, here or on another device.
bool EveryoneTube::Owes(const ServerStatics::PermanentEvent& season) const {
    const auto entry = Entry(season.subevent_id);
    if (entry && entry->rank != 0) return false;
    return (entry && IntValue(entry->cnt) > 0) || !IsSettled(season.subevent_id);
}

bool EveryoneTube::IsTutorialComplete() {
    const auto& player = ServerModel::Instance().tube_user_info;
    return player && player->is_tutorial_complete;
}

// The group

EveryoneTube::Ranking EveryoneTube::GetSortedUsers() { return Ranked(ServerModel::Instance().tube_info_set); }

int EveryoneTube::GetRaceRank() { return RankOfPlayer(RankingOf(ServerModel::Instance().tube_info_set)); }

static constexpr int FIRST_SEASON = 1;

// In the first season nobody has earned a tier yet: the whole table is dealt out anew.
static int TierAfterFirstSeason(int rank, int members, const std::vector<int>& shares) {
    const auto share = [&](std::size_t tier) { return int(std::ceil(float(members) * float(shares[tier - 1]) / 100)); };
    if (rank <= share(1)) return 1;
    if (rank <= share(2)) return 2;
    if (rank > members - share(5)) return 5;
    return rank > members - share(4) ? 4 : 3;
}

// The share of players in each tier after the first season, in percent
static constexpr Setting TUBE_FIRST_SEASON_RATIO{"tube_first_season_ratio", ""};

int EveryoneTube::GetNextTier(int rank) {
    const ServerModel& player = ServerModel::Instance();
    if (!player.tube_info) return 0;
    const int tier = IntValue(player.tube_info->tier), members = player.tube_info_set.Count();
    if (rank < 1) return tier;
    if (IntValue(player.tube_info->race_id) == FIRST_SEASON) {
        const std::string ratio = TUBE_FIRST_SEASON_RATIO();
        const auto shares = StringHelper::StringToList(ratio, ',');
        if (shares && shares->size() == 5) return TierAfterFirstSeason(rank, members, *shares);
    }
    const auto row = Statics::Instance().diru1_tube_tier.Get(tier);
    const auto shares = row ? row->GetShares() : std::nullopt;
    if (!shares) return tier;
    if (float(rank) <= std::ceil(float(members) * shares->up / 100)) return tier - 1;
    const bool isAmongLast = float(rank) > float(members) - std::ceil(float(members) * shares->down / 100);
    return rank >= 2 && isAmongLast ? tier + 1 : tier;
}

// Calls

static const KeptCalls RESULTS("tube/result", [](const Json&, const KeptCalls::Answer& answer) {
    if (answer) UnseenRewards::Add(EveryoneTube::GOODS, UnseenRewards::PaidFor(answer.data, "reward/tubeingame"));
});

void EveryoneTube::SendResult(const Json& calls, ServerCallback onTried) {
    RESULTS.Send({}, calls, std::move(onTried));
    InGameDataManager::it().RemoveEveryoneTubeCache();
}

void EveryoneTube::SendUnsentResult() {
    Json calls = Json::Array();
    if (!EveryoneTubeManager::it().IsPlaying() && EveryoneTubeManager::AddUnsentResult(calls)) SendResult(calls, {});
}

// Each run has a key.
static std::string KeyOfRun() {
    const auto& player = ServerModel::Instance().tube_user_info;
    return "key:" + (player ? player->game_key : "");
}

// An advert's run is the player's as soon as it has begun, whichever button leads to it.
static void SettleAdvert() { ADsWrapper::SettleEarned(ADsWrapper::AdsType::EveryoneTube, KeyOfRun()); }

// Whether the model has the last run. A start without an answer may have made a new one, here or in an earlier start of
// the game. The server is asked then, so that nobody pays for two.
static SingleValue<bool> knowsLastRun{false};

static void SendBehindResult(const Json& calls, std::function<void(bool isSent)> onAnswered) {
    EveryoneTube::SendUnsentResult();
    if (Unasked::IsNow()) Server::Instance().batch(std::move(onAnswered), calls);
    else Server::Instance().batch(SimpleLoading::ShowUntil(std::move(onAnswered)), calls);
}

void EveryoneTube::Refresh(int raceId, std::function<void(bool isFresh)> onAnswered, Json calls) {
    Server& server = Server::Instance();
    Json all = Json::Array().Add(server.tube({}, raceId, true));
    all.Add(server.tube_group({}, raceId, true));
    all.Add(server.userAttr({}, true));  // what a run has cost, when its answer was lost
    for (const Json& call : calls.Items()) all.Add(call);
    const auto onRefreshed = [onAnswered = std::move(onAnswered)](bool isFresh) {
        if (isFresh) SettleAdvert();
        if (isFresh) knowsLastRun = true;
        if (onAnswered) onAnswered(isFresh);
    };
    SendBehindResult(all, It()._reading.Of(raceId, onRefreshed));
}

Routine EveryoneTube::Co_RefreshForPlayer(ServerStatics::PermanentEvent season, Json calls, bool* isKnown) {
    const int race = season.subevent_id;
    const auto waiting = SimpleLoading::Show();
    const bool joins = _reading.IsOnItsWay(race);
    if (joins) co_await _reading.Join(race);
    if (!joins || !_reading.IsAnswered(race)) {
        const WaitForAnswer answer;
        Refresh(race, answer.Receiver(), calls);
        co_await answer.Wait();
    }
    *isKnown = _reading.IsAnswered(race) || _reading.Knows(season, RankingOf(ServerModel::Instance().tube_info_set));
}

void EveryoneTube::Reset() {
    EventBase::Reset();
    _reading = {};
}

static constexpr const char* BY_ADVERT = "advertise";

// One that has begun without an answer, or was cut short before it brought anything.
bool EveryoneTube::HasUnplayedRun() {
    const auto& player = ServerModel::Instance().tube_user_info;
    const bool hasResult = InGameDataManager::it().HasCachedEveryoneTubeInfo() || !RESULTS.Unanswered().empty();
    return player && !player->game_key.empty() && !player->is_run_over && !hasResult;
}

void EveryoneTube::RequestRun(int raceId, std::string_view method, std::function<void(bool isStarted)> onAnswered,
                              Json calls) {
    if (!knowsLastRun)
        return Refresh(raceId, [=, method = std::string(method), onAnswered = std::move(onAnswered)](bool isFresh) {
            isFresh ? RequestRun(raceId, method, onAnswered, calls) : onAnswered(false);
        });
    if (HasUnplayedRun()) {
        SettleAdvert();
        return onAnswered(true);
    }
    if (method == BY_ADVERT) ADsWrapper::HandInEarned(ADsWrapper::AdsType::EveryoneTube, KeyOfRun());
    Server& server = Server::Instance();
    Json all = Json::Array();
    if (!Entry(raceId)) all.Add(server.tube({}, raceId, true));
    all.Add(server.tube_startgame({}, raceId, std::string(method), true));
    for (const Json& call : calls.Items()) all.Add(call);
    SendBehindResult(all, [raceId, onAnswered = std::move(onAnswered)](bool isStarted) {
        if (!isStarted && ServerFailure::IsAnswerLost()) {
            knowsLastRun = false;
            return Refresh(raceId, [onAnswered](bool isFresh) { onAnswered(isFresh && HasUnplayedRun()); });
        }
        SettleAdvert();
        onAnswered(isStarted);
    });
}

void EveryoneTube::PlanNotifications() const {
    using Controller = PushNotificationController;
    if (RunningOrInRewardTime().empty()) return;
    Controller::Plan(Controller::NOTI_ID::LOCAL_NOTI_TUBE_FULL, TubePause::Get().seconds - TubePause::SecondsSince(),
                     Controller::EQuietHours::IGNORED);
}

static bool IsForRun(int placement) { return placement == int(ADsWrapper::AdsType::EveryoneTube); }

void EveryoneTube::OnAdvertClosed(int placement) {
    if (IsForRun(placement)) ADsWrapper::CloseOfferingPopup(PopupManager::Instance().GetPopup<PopupEveryoneTube>());
}

Routine EveryoneTube::Co_TakeAdvertReward(int placement, std::string) {
    if (!IsForRun(placement)) co_return;
    RequestRun(GetRaceID(), BY_ADVERT, [](bool isStarted) {
        if (!isStarted) return ServerFailure::Alert();
        PrepareRun([] { InGameStarter::StartEveryoneTube(); });
    });
}

// The alert's end brings back the map's buttons, which an advert or a popup may have hidden.
void EveryoneTube::TellSeasonIsOver(std::function<void()> onRead) {
    SimplePopup::Alert("TUBE_SEASON_IS_OVER", std::move(onRead), "EVENT_DONE");
}

void EveryoneTube::PrepareRun(const std::function<void()>& onReady) {
    if (!It().IsActive()) return TellSeasonIsOver();
    EveryoneTubeManager::it().Init([&](bool isReady) {
        if (isReady) onReady();
    });
}

std::optional<ServerDatas::Batch> EveryoneTube::ServerBatch_ChangeNickName(int raceId) {
    return Server::Instance().tube_changeNickname({}, raceId, true);
}

// The map

bool EveryoneTube::IsPlayedIn(int season) {
    const auto entry = season > 0 ? Entry(season) : nullptr;
    return entry && entry->rank == 0;
}

// Once a season, until the first run. Then the show is found at its button, which guests don't have.
bool EveryoneTube::WorldMapKickCondition_Intro() const {
    const int season = GetRaceID();
    return IsActive() && IsPlayedIn(season) && !IsTutorialComplete() &&
           (SNS::isGuest() || !IS_INTRODUCED.In(season).Get());
}

Routine EveryoneTube::Co_Refresh(int season) {
    const WaitForAnswer answer;
    Refresh(season, answer.Receiver());
    co_await answer.Wait();
    if (answer.IsYes()) NoteAnswer(season);
}

Routine EveryoneTube::Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) {
    const Rounds seasons = RunningOrInRewardTime();
    if (!seasons.empty() && NetworkHelper::IsOnline()) {
        const ServerStatics::PermanentEvent season = *seasons.front();  // replies may replace the table
        if (reason == FlowStatus::Intro && !skipProcess()) {
            IS_INTRODUCED.In(season.subevent_id).Set(true);
            PopupManager::Instance().Show<PopupEveryoneTube>({{"event", season}});
        }
        if (reason == FlowStatus::EssentialCheck) {
            knowsLastRun = false;  // it may have been on another device, or another player's
            co_await Co_Refresh(season.subevent_id);
            // The last season has nothing for the player, and another one runs.
            if (const int next = GetRaceID(); next != 0 && next != season.subevent_id) co_await Co_Refresh(next);
            if (const auto map = WorldMapUI()) ShowButton(*map);
        }
    }
    InGameStarter::SetTube(false);
}

void EveryoneTube::DressMap(::WorldMapUI& bars, UIBanner&) { ShowButton(bars); }

// While a season runs, and until its result has been seen.
void EveryoneTube::ShowButton(::WorldMapUI& bars) {
    const Rounds seasons = RunningOrInRewardTime();
    const bool isShown = IsActive() || (!seasons.empty() && ServerModel::Instance().tube_info);
    bars.CheckEveryoneTube(isShown, isShown ? seasons.front().get() : nullptr);
}

// The end of a run

void EveryoneTube::UpdateResult(Json& outJson) const {
    const EveryoneTubeManager& run = EveryoneTubeManager::it();
    if (!run.IsPlaying()) return;
    const auto likes = Text::Split(run.GetLikeCountResult(), ':');
    if (likes.size() != 2) return Log::Error("EventHelper::UpdateClear(Evr1Tube) result is wrong data");
    const ServerModel& player = ServerModel::Instance();
    const int race = player.tube_info ? IntValue(player.tube_info->race_id) : GetRaceID();
    const std::string key = player.tube_user_info ? player.tube_user_info->game_key : "";
    const auto call = Server::Instance().tube_endgame({}, race, key, IntValue(likes[1]), run.GetItemResult(), true);
    outJson.Add(call);
    Json points = Json::Array();
    QuillonQuestManager::It().EventQuestProcess(EVENT_KEY(), "Play", points);
    if (points.Count() > 0) StagePoints::Send({}, points);
}

}  // namespace EventHelper
