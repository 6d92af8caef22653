#include "events/burrito/Burrito.h"

#include <algorithm>
#include <utility>

#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "data/Invitations.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/StageInfo.h"
#include "data/model/records/team/Burrito.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/EventInvitation.h"
#include "events/burrito/InGameBurritoController.h"
#include "events/burrito/PopupTeamBurrito.h"
#include "events/burrito/PopupTeamBurritoIntro.h"
#include "events/shared/Keep.h"
#include "events/shared/RoundRequest.h"
#include "events/shared/StagePoints.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "stage/InGameStarter.h"
#include "team/TeamSystemHelper.h"
#include "world/entry/ArrivalPopups.h"

namespace EventHelper {

void Burrito::Reset() {
    EventBase::Reset();
    IsOfflineMode = HasUpdatedFirstPoint = false;
}

int Burrito::GetRaceId() const {
    const auto rounds = Running();
    return rounds.empty() ? -1 : rounds.front()->subevent_id;
}

// As the server has sent it last. Until it has told of a new race, nobody has anything there.
static std::shared_ptr<ServerDatas::BurritoUserInfo> Share() {
    const auto& share = ServerModel::Instance().burrito_user_info;
    const auto race = Burrito::It().RoundOfStage();
    return share && (!race || ExtensionMethod::IntValue(share->race_id) == *race) ? share : nullptr;
}

// The points of the stages

int Burrito::GetPoint() const { return TeamSystemHelper::TeamBurritoPoint(InGameStarter::IsHard()); }

bool Burrito::IsCollectablePoint(bool afterUpdated) const {
    return RoundOfStage(afterUpdated) && TeamSystemHelper::IsValidMember() &&
           ServerModel::Instance().burrito_team_info && !HasAllCollectedPoint();
}

std::optional<ClearReward> Burrito::UpdateClear(Json& outJson, bool afterUpdated) {
    if (!IsCollectablePoint(afterUpdated)) return std::nullopt;
    const auto& share = ServerModel::Instance().burrito_user_info;
    if (share && (share->point == 0 || !Share())) HasUpdatedFirstPoint = true;

    const int race = *RoundOfStage(afterUpdated), gain = GetPoint(), points = gain + GetProgressData(race);
    SetProgressData(race, points, true);
    if (NetworkHelper::IsOnline()) AddPoints(outJson, race, points);
    return ClearReward{gain, 0, FACTS.bundle, "icon_buritto_XL", ""};
}

std::optional<ClearReward> Burrito::UpdateLastMoves(Json& outJson) {
    const auto race = RoundOfStage(true);
    const int waiting = race ? GetProgressData(*race) : 0;
    if (waiting > 0 && NetworkHelper::IsOnline()) AddPoints(outJson, *race, waiting);
    return std::nullopt;
}

void Burrito::AddPoints(Json& calls, int raceId, int points) {
    StagePoints::Add(calls, Server::Instance().burrito_addPoint({}, raceId, points, true),
                     {.event = EVENT_ID, .round = raceId, .progress = points});
}

// The points go first, so that the answers count them.
void Burrito::AddRefreshCalls(Json& calls, int raceId) {
    Server& server = Server::Instance();
    if (const int waiting = GetProgressData(raceId); waiting > 0) AddPoints(calls, raceId, waiting);
    calls.Add(server.burrito({}, TeamSystemHelper::TeamID(), raceId, true));
    calls.Add(server.burrito_user({}, raceId, true));
}

void Burrito::UpdateTeamBurritoInfo(std::function<void(bool isSuccess)> inCallback) {
    if (!IsActive()) return inCallback(true);
    Json calls = Json::Array();
    AddRefreshCalls(calls, GetRaceId());
    StagePoints::Send(std::move(inCallback), calls);
}

// How the team and the player stand

int Burrito::Total() {
    const ServerModel& model = ServerModel::Instance();
    const bool isOfOtherRace = model.burrito_user_info && !Share();
    return model.burrito_team_info && !isOfOtherRace ? model.burrito_team_info->total : 0;
}

bool Burrito::IsDone() { return Total() >= TeamSystemHelper::TeamBurritoEventGoalPoint(); }

bool Burrito::HasAllCollectedPoint() const {
    const ServerModel& model = ServerModel::Instance();
    return model.my_team_user_info && model.burrito_team_info && IsDone();
}

bool Burrito::HasUserGotReward() const {
    const auto share = Share();
    return share && share->reward;
}

bool Burrito::TeamRewardRequired() const {
    return !HasTeamGotRewardByUserFlag() && HasAllCollectedPoint() && !HasUserGotReward();
}

bool Burrito::IsBurritoBlockActivatable() const {
    return RoundOfStage() && HasAllCollectedPoint() && TeamSystemHelper::IsValidMember();
}

bool Burrito::BookmarkRequired() const {
    constexpr int USUAL_LEVEL = 40;
    const auto stages = ServerModel::Instance().stage_info;
    const auto isFarEnough = [&] {
        return stages && stages->GetTotalStage() >=
                             TeamSystemHelper::Get(Statics::Instance().team,
                                                   TeamSystemHelper::EVENT_BURRITO_BOOKMARK_ACTIVE_LV, USUAL_LEVEL);
    };
    return IsActive() && (TeamSystemHelper::IsValidMember() || isFarEnough());
}

// Around a stage

void Burrito::AddPreparingCalls(Json& calls) {
    if (!IsActive() || !TeamSystemHelper::IsValidMember()) return;
    calls.Add(Server::Instance().team({}, true));
    AddRefreshCalls(calls, GetRaceId());
}

bool Burrito::ActsInStage() const { return IsBurritoBlockActivatable() || IsTested(); }
Owned<InGameEventController> Burrito::MakeStageController() const { return MakeOwned<InGameBurritoController>(); }

// What the player was last shown. The flag reads "7:250:False": the race, the team's points, and whether it was done.

std::optional<Burrito::Seen> Burrito::ReadSeen() {
    const auto parts = Text::Split(UserFlagExtension::BURRITO_USER_INFO.Get(), ':');
    if (parts.size() != 3) return std::nullopt;
    return Seen{ExtensionMethod::IntValue(parts[0]), ExtensionMethod::IntValue(parts[1]), parts[2] == "True"};
}

std::optional<Burrito::Seen> Burrito::SeenInThisRace() const {
    const auto seen = ReadSeen();
    return seen && seen->raceId == GetRaceId() ? seen : std::nullopt;
}

int Burrito::GetLastPointByUserFlag() const {
    const auto seen = SeenInThisRace();
    return seen ? seen->points : Total();
}

// Whoever was never shown anything in this race has had nothing: the flag comes with the first popup, or on joining.
bool Burrito::HasTeamGotRewardByUserFlag() const {
    const auto seen = SeenInThisRace();
    return seen && seen->isDone;
}

// As long as the reward is due the race isn't done for the player, even if they have seen the whole burrito.
void Burrito::UpdateUserFlagData() { Write({GetRaceId(), Total(), IsDone() && !TeamRewardRequired()}); }

void Burrito::Write(const Seen& now) {
    if (ReadSeen() == now) return;
    const std::string flag = Text::Format("{0}:{1}:{2}", now.raceId, now.points, now.isDone);
    UserFlagExtension::BURRITO_USER_INFO.Set(flag);
}

// Whoever comes to a team that is done has had no part in it. Who was let in before may only hear of it now.
void Burrito::OnJoinTeam(int /*teamId*/) {
    if (!IsActive()) return;
    UpdateTeamBurritoInfo([](bool isSuccess) {
        if (isSuccess) Write({It().GetRaceId(), Total(), IsDone() && It().HasUserGotReward()});
    });
}

void Burrito::ResetUserData() {
    if (ReadSeen()) UserFlagExtension::BURRITO_USER_INFO.Set("");  // an upload that still waits would bring it back
    Server::Instance().userflag_del({}, std::vector<std::string>{UserFlagExtension::BURRITO_USER_INFO}, false);
    ServerModel::Instance().user_flag_set.Remove(UserFlagExtension::BURRITO_USER_INFO);
}

// On the map

static const KeptCalls REWARD_CLAIMS(Burrito::REWARD, [](const Json&, const KeptCalls::Answer& answer) {
    if (answer) UnseenRewards::Add(Burrito::REWARD, UnseenRewards::PaidFor(answer.data, ""));
});

// One that has had no answer yet goes out again unchanged.
Routine Burrito::Co_ClaimReward(int raceId) {
    Json calls = Json::Array();
    calls.Add(Server::Instance().burrito_reward({}, raceId, true));
    const RoundRequest claim([&](const ServerCallback& answered) { REWARD_CLAIMS.SendOnce(raceId, calls, answered); });
    co_await claim.Wait();
}

Parameters Burrito::ForPopup() {
    using enum PopupTeamBurrito::PARAM_KEY;
    return {{LAST_POINT, GetLastPointByUserFlag()}, {HAS_REWARD, UnseenRewards::Of(REWARD).items}};
}

int Burrito::RoundOfRecords() const {
    const auto& share = ServerModel::Instance().burrito_user_info;
    return share ? ExtensionMethod::IntValue(share->race_id) : 0;
}

std::function<void()> Burrito::KeepRecords() const {
    return EventHelper::Keep<&ServerModel::burrito_team_info, &ServerModel::burrito_user_info,
                             &ServerModel::burrito_user_info_list>();
}

// A team may reach its goal so late that a member only comes back when the race is over.
Routine Burrito::Co_Settle(Row round, bool* isDone) {
    const int race = round->subevent_id;
    const auto seen = ReadSeen();
    const bool wasSeen = seen && seen->raceId == race;
    *isDone = wasSeen && seen->isDone;
    if (*isDone || !TeamSystemHelper::IsValidMember()) co_return;

    Json calls = Json::Array();
    AddRefreshCalls(calls, race);
    const RoundRequest refresh([&calls](const ServerCallback& answered) { StagePoints::Send(answered, calls); });
    co_await refresh.Wait();
    if (!refresh.HasSucceeded() || HasOtherRecords(race)) co_return;
    const ServerModel& model = ServerModel::Instance();
    const auto team = model.burrito_team_info;
    const auto share = model.burrito_user_info;
    const bool hasPart = share && (share->point > 0 || wasSeen);
    *isDone = !hasPart || share->reward || !team || team->total < TeamSystemHelper::TeamBurritoEventGoalPoint();
    if (*isDone) co_return;
    co_await Co_ClaimReward(race);
    *isDone = model.burrito_user_info && model.burrito_user_info->reward;
}

// Whoever comes to a race for the first time is invited to it, and paid at once if the team is already done. What they
// have won elsewhere comes first, and the invitation at the next arrival.
Routine Burrito::Co_CheckEvent(FlowStatus, std::function<bool()> skipProcess) {
    const auto race = RoundToShow();
    if (!race || !TeamSystemHelper::IsValidMember()) co_return;
    IsOfflineMode = !NetworkHelper::IsOnline();
    if (IsOfflineMode) co_return;

    const RoundRequest refresh([this](const ServerCallback& answered) { UpdateTeamBurritoInfo(answered); });
    co_await refresh.Wait();
    if (!refresh.HasSucceeded() || !TeamSystemHelper::IsValidMember()) co_return;
    if (!ServerModel::Instance().burrito_user_info) {  // removed from the team meanwhile
        HasUpdatedFirstPoint = false;
        co_return;
    }

    const bool isFirstTime = !SeenInThisRace();
    const bool isNewlyDone = HasAllCollectedPoint() && !HasTeamGotRewardByUserFlag();
    if (GetLastPointByUserFlag() > Total()) UpdateUserFlagData();  // points go with a member's account
    if (isNewlyDone && !HasUserGotReward()) {
        co_await Co_ClaimReward(race->subevent_id);
        if (!HasUserGotReward()) co_return;  // the next arrival asks again
    }
    if (skipProcess()) co_return;

    if (HasUpdatedFirstPoint || isNewlyDone) {
        co_await ArrivalPopups::Co_Show<PopupTeamBurrito>(ForPopup());
    } else if (isFirstTime && !HasPrizeToShow() && Invitations::Take(InvitationOf(*this))) {
        co_await ArrivalPopups::Co_Show<PopupTeamBurritoIntro>({{PopupTeamBurritoIntro::EVENT, *race}});
        UpdateUserFlagData();
    }
    HasUpdatedFirstPoint = false;
}

}  // namespace EventHelper
