#include "events/shared/races/GroupRace.h"

#include <algorithm>

#include "core/platform/NetworkHelper.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/UserFlag.h"
#include "data/statics/Setting.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/Text.h"
#include "events/shared/RoundRequest.h"
#include "events/shared/StagePoints.h"
#include "server/Server.h"
#include "server/ServerReach.h"
#include "server/UnseenAnswer.h"
#include "server/UnseenRewards.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "ui/SimpleLoading.h"

namespace EventHelper {

void GroupRace::Reset() {
    EventBase::Reset();
    _reading = {};
}

TimeSpan GroupRace::TimeToClaim(const ServerStatics::PermanentEvent& race) const {
    const bool isDue = HasUnclaimedResult() || UnseenRewards::Of(PrizeSource(race.subevent_id));
    return isDue ? race.GetLeftTime() + TimeSpan::FromHours(RewardTime()) : TimeSpan();
}

std::string GroupRace::PrizeSource(int raceId) const { return Text::Format("event{0}/{1}", EventId(), raceId); }

// An entry makes way for that of the next race, with the first stage in it.
bool GroupRace::Owes(const ServerStatics::PermanentEvent& race) const {
    return RaceOfEntry() == race.subevent_id ? HasUnclaimedResult() : !IsSettled(race.subevent_id);
}

bool GroupRace::MustWaitForLastReward(int version) const {
    const auto races = RunningOrInRewardTime();
    if (std::ranges::count(races, version, &ServerStatics::PermanentEvent::subevent_id) == 0) return false;
    const ServerStatics::PermanentEvent& first = *races.front();
    return first.subevent_id != version && first.GetLeftTime() < TimeSpan() && Owes(first);
}

// The map

bool GroupRace::WorldMapKickCondition_EndReward() const {
    if (!NetworkHelper::IsOnline()) return false;
    const auto rounds = RunningOrInRewardTime();
    return !rounds.empty() && rounds.front()->GetLeftTime() <= TimeSpan() && HasUnclaimedResult();
}

static constexpr Setting CHECK_RANKUP_LIMIT{"check_rankup_limit", 5};  // the worst place of which a race tells at once

bool GroupRace::WorldMapKickCondition_RankUpOrEtc() const {
    const auto races = Running();
    if (!NetworkHelper::IsOnline() || races.empty()) return false;
    const int rank = FindRank();
    return rank > 0 && rank < PrevRank(races.front()->subevent_id) && rank <= CHECK_RANKUP_LIMIT();
}

void GroupRace::TellOvertaken(const GroupRanking& group, int prevRank) {
    std::vector<PushUserData> players;
    for (const auto& member : group) players.push_back({member->user_id, member->Points(), member->lang, member->tz});
    CheckAndSendPushMsgOverRank(players, RankOfPlayer(group), prevRank);
}

Routine GroupRace::Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) {
    const auto rounds = RunningOrInRewardTime();
    if (rounds.empty()) co_return;
    const int raceId = rounds.front()->subevent_id;
    if (!NetworkHelper::IsOnline()) {
        Json flagsOnly = Json::Array();
        if (IsPowerDirty(raceId)) UpdateExit(flagsOnly);
        co_return;
    }
    if (reason == FlowStatus::EndReward && !ShowIfKnown(raceId)) ClearRewardPopup();  // the next arrival tries again
    if (reason == FlowStatus::RankUpOrEtc && !skipProcess()) ShowIfKnown(raceId);
    if (reason != FlowStatus::EssentialCheck) co_return;
    co_await Co_Refresh(raceId);
    // The last race has nothing for the player, and another one runs.
    if (const int next = RoundOnMap(); next != raceId) co_await Co_Refresh(next);
}

// While the server is slow, the popup shows the standing that the device knows, and the answer is for the next look.
Routine GroupRace::Co_ClickBanner(int raceId) {
    if (ServerReach::isSlow && IsStandingKnown(raceId)) AskQuietly(raceId);
    else co_await Co_RefreshForPlayer(raceId);
    ShowIfKnown(raceId);
}

bool GroupRace::IsStandingKnown(int raceId) const {
    const auto race = std::ranges::find(PreCheckedEvents, raceId, &ServerStatics::PermanentEvent::subevent_id);
    return race != PreCheckedEvents.end() && _reading.Knows(**race, GetSortedUsers());
}

// Whoever was never in the race has no group, and then that is what the server has just said.
bool GroupRace::ShowIfKnown(int raceId) const {
    const bool isKnown = IsStandingKnown(raceId) || HasRefreshed(raceId);
    if (isKnown) ShowPopup();
    return isKnown;
}

void GroupRace::AskQuietly(int raceId) {
    if (_reading.IsOnItsWay(raceId)) return;
    Json calls = Json::Array();
    AddRefreshCalls(calls, raceId);
    const auto onAnswered = WhileThere(*this, [this](bool) { FindRank(); });
    StagePoints::Send(UnseenAnswer{_reading.Of(raceId, onAnswered)}, calls);
}

Routine GroupRace::Co_AwaitResult(int raceId) {
    static constexpr double PAUSE = 5;  // seconds
    for (bool isKnown = false; !isKnown; isKnown = HasRefreshed(raceId)) {
        co_await Until([] { return NetworkHelper::IsOnline(); });
        AskQuietly(raceId);
        co_await Until([this, raceId] { return !_reading.IsOnItsWay(raceId); });
        if (!HasRefreshed(raceId)) co_await Seconds(PAUSE);
    }
}

// What the server doesn't know any more goes with its answer, not before: without one the player keeps everything. And
// while some of the offline log still waits, the server can't know what was won since.
static std::function<void()> AddFlags(Json& calls) {
    calls.Add(Server::Instance().userflag({}, true));
    return [before = ServerModel::Instance().user_flag_set] {
        if (OfflineValidationDataManager::Instance().GetOfflineVaildateData()) return;
        auto& flags = ServerModel::Instance().user_flag_set;
        for (const auto& [key, flag] : before)
            if (flags.Get(key) == flag) flags.Remove(key);
    };
}

Routine GroupRace::Co_FetchFlags() {
    Json calls = Json::Array();
    const std::function<void()> forgetOthers = AddFlags(calls);
    const RoundRequest request(calls);
    co_await request.Wait();
    if (request.HasSucceeded()) forgetOthers();
}

void GroupRace::AddRefreshCalls(Json& calls, int raceId) {
    if (!StagePoints::AreIn(calls)) AddPendingPoints(calls, raceId);
    AddStandingCalls(calls, raceId);
}

Routine GroupRace::Co_RefreshForPlayer(int raceId) {
    if (_reading.IsOnItsWay(raceId)) {
        const auto waiting = SimpleLoading::Show();
        co_await _reading.Join(raceId);
        if (HasRefreshed(raceId)) co_return;
    }
    co_await Co_Refresh(raceId, true);
}

Routine GroupRace::Co_Refresh(int raceId, bool withFlags) {
    Json calls = Json::Array();
    if (IsPowerDirty(raceId)) UpdateFail(calls, true);  // may take the points along
    AddRefreshCalls(calls, raceId);
    const std::function<void()> forgetOthers = withFlags ? AddFlags(calls) : [] {};
    const RoundRequest request(
        [&](const ServerCallback& answered) { StagePoints::Send(_reading.Of(raceId, answered), calls); });
    co_await request.Wait();
    if (request.HasSucceeded()) {
        NoteAnswer(raceId);
        forgetOthers();
    }
    FindRank();
}

// The stage

bool GroupRace::IsPowerDirty(int version) const {
    return *DirtyFlag() && PlayerFlag<int>(DirtyFlag()).Get(-1) == version;
}

void GroupRace::SetPowerDirty(int version) { PlayerFlag<int>(DirtyFlag()).Set(version); }

std::optional<ClearReward> GroupRace::UpdateLastMoves(Json& outJson) {
    if (const auto race = RoundOfStage(true); race && NetworkHelper::IsOnline()) AddPendingPoints(outJson, *race);
    return std::nullopt;
}

void GroupRace::OnStagePlayable(Json&) {
    if (const auto race = RoundOfStage(); race && *DirtyFlag()) SetPowerDirty(*race);
}

}  // namespace EventHelper
