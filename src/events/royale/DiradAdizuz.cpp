/*
 * Keeps the rules of the team royale behind its popups and the map. The sweets removed in a stage
 * become points, which are added to the stored progress of the show; the whole of that progress is
 * then sent, to the player's own goal or to the team. The standing is read from the records in
 * ServerModel, and FindRank writes both ranks back there, where the checks for prizes and for news
 * on the map find them. The map runs Co_CheckEvent, which holds it until the popups and the entry
 * into a team are done.
 */
#include "events/royale/DiradAdizuz.h"

#include "core/platform/NetworkHelper.h"
#include "data/OnceADay.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Message.h"
#include "data/model/records/races/RoyaleInfo.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/rewards/RoyaleReward.h"
#include "engine/values/Numbers.h"
#include "engine/values/Text.h"
#include "events/royale/PopupDiradAdizuz.h"
#include "events/royale/PopupDiradAdizuzIntro.h"
#include "events/shared/StagePoints.h"
#include "puzzle/board/background/InGameBGPainter.h"
#include "server/Server.h"
#include "stage/records/InGameDataManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/popup/PopupManager.h"

using ExtensionMethod::IntValue;
using ServerDatas::RoyaleRaceInfo;
using ServerDatas::RoyaleSectionInfo;

namespace EventHelper {

static constexpr Setting ROYALE_MIN_STAGE{"royale_min_stage", 10};  // the stage from which the team royale is open
static constexpr Setting ROYALE_CLEAR_WEIGHT{"royale_clear_weight", 3.0f};  // points for each sweet of a clear
static constexpr Setting ROYALE_FAIL_WEIGHT{"royale_fail_weight", 1.0f};    // points for each sweet of a loss
// Hearts from the team royale that a player gets on a day
static constexpr Setting ROYALE_SOCIAL_MESSAGE_MAX{"royale_social_message_max", 3};

// The setting can only raise the hurdle: a base level of 8 gives the default 10, a base level of
// 15 stays 15.
int DiradAdizuz::HurdleLevel() const { return std::max(EventBase::HurdleLevel(), ROYALE_MIN_STAGE()); }

// A stage

int DiradAdizuz::PersonalMissionGoal() { return ROYALE_PERSONAL_MISSION_GOAL(); }

// With the default weights, 40 removed sweets give 120 points for a clear and 40 for a loss.
// Rounding comes after the weight, so a fractional weight keeps its effect.
int DiradAdizuz::StagePoints(bool isCleared) {
    const float weight = isCleared ? ROYALE_CLEAR_WEIGHT() : ROYALE_FAIL_WEIGHT();
    return Numbers::RoundToInt(float(InGameDataManager::it().GetRemovedNormalBlockCount()) * weight);
}

// The reset starts the count of a new stage. Without it, Count would subtract the points of the
// stage before.
std::optional<ClearReward> DiradAdizuz::UpdateClear(Json& outJson, bool afterUpdated) {
    _countedPoints = 0;
    const auto show = RoundOfStage(afterUpdated);
    return show ? std::optional(Count(outJson, *show, true)) : std::nullopt;
}

// Does not reset _countedPoints, because UpdateClear has already counted this stage and only the
// sweets removed since then may be added. Call it after UpdateClear.
std::optional<ClearReward> DiradAdizuz::UpdateLastMoves(Json& outJson) {
    const auto show = RoundOfStage(true);
    return show ? std::optional(Count(outJson, *show, true)) : std::nullopt;
}

// A loss yields no reward to show, but its points are still stored and sent.
void DiradAdizuz::UpdateFail(Json& outJson, bool) {
    _countedPoints = 0;
    if (const auto show = RoundOfStage()) Count(outJson, *show, false);
}

// Can run twice for one stage and adds only the growth. With 40 sweets at the clear, 120 points
// are counted; if the last moves bring the sweets to 50, the total is 150 and 30 more are added.
ClearReward DiradAdizuz::Count(Json& calls, int show, bool isCleared) {
    const int all = StagePoints(isCleared), more = all - std::exchange(_countedPoints, all);
    const int points = GetProgressData(show) + more;
    // Stored whether or not there is a network, so that points won offline are still there for
    // AddPendingPoints.
    SetProgressData(show, points, false);
    if (NetworkHelper::IsOnline()) AddPoints(calls, show, points);
    return {more, 0, FACTS.bundle, "reward_icon", ""};
}

// Sends what the progress holds for the show; a progress of 0 makes no call.
void DiradAdizuz::AddPendingPoints(Json& calls, int version) {
    if (const int points = GetProgressData(version); points > 0) AddPoints(calls, version, points);
}

// Until the player's own goal is completed, or while its record is absent, the points go to that
// goal; afterwards they go to the team. The round and the progress travel along with the call.
void DiradAdizuz::AddPoints(Json& calls, int version, int points) {
    const auto own = ServerModel::Instance().royale_private_info;
    Server& server = Server::Instance();
    StagePoints::Add(calls,
                     own && own->IsCompleted() ? server.royale_addCnt({}, version, points, true)
                                               : server.royale_addPrivateCnt({}, version, points, true),
                     {.event = EVENT_ID, .round = version, .progress = points});
}

int DiradAdizuz::StageBackground() const { return RoundOfStage() ? InGameBGPainter::BG_ID_EVENT_LAZER_ROYALE : 0; }

// The standing

// Of the show in which it was won, RaceOfEntry: the next one may run by the time the reward comes.
std::shared_ptr<RoyaleRaceInfo> DiradAdizuz::Entry() const {
    const ServerModel& model = ServerModel::Instance();
    // A record that belongs to another user id counts as no entry, and then Points and ClaimedRank
    // are 0.
    const auto entry = model.royale_race_info;
    return entry && entry->user_id == model.user_id() ? entry : nullptr;
}

int DiradAdizuz::Points() const {
    const auto entry = Entry();
    return entry ? entry->Points() : 0;
}

int DiradAdizuz::RaceOfEntry() const {
    const auto& entry = ServerModel::Instance().royale_race_info;
    return entry ? ExtensionMethod::IntValue(entry->race_id) : 0;
}

int DiradAdizuz::ClaimedRank() const {
    const auto entry = Entry();
    return entry ? IntValue(entry->rank) : 0;
}

// For any show but that of the record, only IsSettled can tell. For the record's own show, points
// with a rank of 0 mean that the reward is still owed.
bool DiradAdizuz::Owes(const ServerStatics::PermanentEvent& show) const {
    if (RaceOfEntry() != show.subevent_id) return !IsSettled(show.subevent_id);
    // RaceOfEntry is 0 without a record, so a match with a show id other than 0 means that the
    // pointer is set.
    const auto& entry = *ServerModel::Instance().royale_race_info;
    return entry.Points() > 0 && IntValue(entry.rank) == 0;
}

GroupRanking DiradAdizuz::GetSortedUsers() const { return RankingOf(ServerModel::Instance().royale_race_info_set); }

DiradAdizuz::Teams DiradAdizuz::GetTeams() const {
    Teams teams;
    for (const auto& [id, team] : ServerModel::Instance().royale_section_info_set) teams.push_back(team);
    // Negating the score puts the highest first, and a tie goes to the lower value of updated. Of
    // teams with 500, 700 and 500 points, the 700 leads and the two others follow by updated.
    std::ranges::stable_sort(teams, {}, [](const auto& team) { return std::pair(-team->TotalScore(), team->updated); });
    return teams;
}

// Although const, this stores two results in ServerModel: the player's rank within the team, and
// through FoundRank the team's rank. The latter counts from 1 and is 0 when no team in the list is
// the player's.
int DiradAdizuz::FindRank() const {
    ServerModel::Instance().diradAdizuzRank = RankOfPlayer(GetSortedUsers());
    const Teams teams = GetTeams();
    const auto mine = std::ranges::find_if(teams, &RoyaleSectionInfo::IsMyTeam);
    return FoundRank() = mine == teams.end() ? 0 : int(mine - teams.begin()) + 1;
}

int DiradAdizuz::PrevRank(int race) const { return SeenRoyale::Of(race).teamRank; }

// The rewards

std::shared_ptr<ServerStatics::RoyaleReward> DiradAdizuz::RewardFor(std::string_view type, int teamRank) {
    // A teamRank of 0 fits every row, so the first row of the type is taken; this is how the
    // leader's reward is found.
    for (const auto& [id, row] : Statics::Instance().royale_reward)
        if (row->reward_type == type && (teamRank == 0 || row->rank == teamRank)) return row;
    return nullptr;
}

std::string DiradAdizuz::PrizeOf(int teamRank) const {
    const auto reward = teamRank > 0 ? RewardFor("group", teamRank) : nullptr;
    return reward && !ExtensionMethod::IsNullOrEmpty(reward->item_ids) ? reward->item_ids : "";
}

// Joins the team's prize with the leader's, each of which may be missing. "1:0:100" and "5:0:3"
// become "1:0:100,5:0:3"; empty parts are dropped first so that no stray comma is left.
std::string DiradAdizuz::PrizeDue(int teamRank) const {
    const auto ofLeader = ServerModel::Instance().diradAdizuzRank == 1 ? RewardFor("leader") : nullptr;
    std::vector<std::string> prizes = {PrizeOf(teamRank), ofLeader ? ofLeader->item_ids : ""};
    std::erase_if(prizes, [](const std::string& prize) { return ExtensionMethod::IsNullOrEmpty(prize); });
    return Text::Join(prizes, ",");
}

// Leading the team is enough, even if the team's place pays nothing.
bool DiradAdizuz::HasPrize() const { return !PrizeOf(Rank()).empty() || ServerModel::Instance().diradAdizuzRank == 1; }

// The map

void DiradAdizuz::ShowPopup() const { PopupManager::Instance().Show<PopupDiradAdizuz>(); }

// Looks the popup up anew at each test, so it needs no pointer to a popup that may be destroyed
// meanwhile.
template <class Popup> static Until Gone() {
    return Until([] { return !PopupManager::Instance().GetPopup<Popup>(); });
}

Routine DiradAdizuz::Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) {
    ServerModel& model = ServerModel::Instance();
    model.royaleBadgeSeason = GetBadgeSeasonId();
    if (const auto shows = RunningOrInRewardTime(); !shows.empty()) model.royaleSeason = shows.front()->subevent_id;
    if (reason == FlowStatus::Intro && NetworkHelper::IsOnline() && !skipProcess()) {
        PopupManager::Instance().Show<PopupDiradAdizuzIntro>();
        // The popup must be gone before enteringTeam is awaited, and both must be over before the
        // shared checks below go on.
        co_await Gone<PopupDiradAdizuzIntro>();
        co_await enteringTeam;
    }
    co_await GroupRace::Co_CheckEvent(reason, skipProcess);
    if (reason == FlowStatus::EndReward) co_await Gone<PopupDiradAdizuz>();
}

Routine DiradAdizuz::Co_ClickBanner(int raceId) {
    // The choice of popup rests on the server's records, so they are refreshed first; if that
    // fails, the tap opens nothing.
    co_await Co_RefreshForPlayer(raceId);
    if (!HasRefreshed(raceId)) co_return;
    const auto own = ServerModel::Instance().royale_private_info;
    if (own && own->IsCompleted() && Entry()) ShowPopup();
    else PopupManager::Instance().Show<PopupDiradAdizuzIntro>();
}

// A player who has not completed their own goal has no team reward to collect, so the end of the
// show does not call them.
bool DiradAdizuz::WorldMapKickCondition_EndReward() const {
    const auto own = ServerModel::Instance().royale_private_info;
    return own && own->IsCompleted() && GroupRace::WorldMapKickCondition_EndReward();
}

bool DiradAdizuz::WorldMapKickCondition_Intro() const {
    const auto own = ServerModel::Instance().royale_private_info;
    // True only between the own goal becoming rewardable and its completion, which is when the
    // player can move on to a team.
    return NetworkHelper::IsOnline() && IsActive() && own && !own->IsCompleted() && own->IsRewardable();
}

// Any change of the team's place is news; of the player's own only the first place.
bool DiradAdizuz::WorldMapKickCondition_RankUpOrEtc() const {
    const auto shows = Running();
    // Ranks are comparable only within one show, so a record of another show makes no news.
    if (!NetworkHelper::IsOnline() || shows.empty() || RaceOfEntry() != shows.front()->subevent_id) return false;
    const SeenRoyale seen = SeenRoyale::Of(shows.front()->subevent_id);
    // A team seen in third place is news at second and at fourth alike. The player's own rank is
    // news when it goes from, say, 2 to 1; a seen rank of 0 or 1 is not.
    return (Rank() > 0 && Rank() != seen.teamRank) || (ServerModel::Instance().diradAdizuzRank == 1 && seen.rank > 1);
}

// The calls

void DiradAdizuz::AddStandingCalls(Json& calls, int raceId) {
    Server& server = Server::Instance();
    calls.Add(server.userflag({}, true));
    calls.Add(server.royale_privateInfo({}, raceId, true));
    calls.Add(server.royale_info({}, raceId, true));
    calls.Add(server.royale_group({}, raceId, true));
}

ServerDatas::Batch DiradAdizuz::ClaimOfReward(int raceId, int) const {
    return Server::Instance().royale_reward({}, raceId, true);
}

std::optional<ServerDatas::Batch> DiradAdizuz::ServerBatch_ChangeNickName(int raceId) {
    return Server::Instance().royale_changeNickname({}, raceId, true);
}

// The badge

int DiradAdizuz::GetBadgeSeasonId() {
    std::vector<std::shared_ptr<ServerStatics::PermanentEvent>> shows;
    for (const auto& [id, row] : Statics::Instance().permanent_event)
        if (row->event_id == EVENT_ID && row->enabled == 1 && row->CheckEnabled()) shows.push_back(row);
    std::ranges::sort(shows, {}, &ServerStatics::PermanentEvent::start_date);
    // In order of start, the first show with time left gives the id before its own, so the ids of
    // successive shows must be consecutive. If show 4 is over and show 5 has time left, the result
    // is 4. If all are over, it is the last one's id.
    for (const auto& show : shows)
        if (show->GetLeftTime() > TimeSpan()) return show->subevent_id - 1;
    return shows.empty() ? 0 : shows.back()->subevent_id;
}

// Hearts from the team

static const OnceADay TAKEN(UserFlagExtension::ROYALE_SOCIAL_COUNT, OnceADay::OfTheServer,
                            OnceADay::EForm::DAY_OF_YEAR);

int DiradAdizuz::GetTodayRecievedMessage() { return TAKEN.Count(); }

void DiradAdizuz::CheckMessagePolicy(Inbox& message_set, std::vector<std::string>& deleteMsgList) {
    std::vector<std::shared_ptr<ServerDatas::Message>> hearts;
    // The hearts are gathered first because removing them during this loop would disturb the walk
    // through message_set. The shared pointers also keep each id readable after its removal.
    for (const auto& [id, message] : message_set)
        if (message->GetMessageType() == ServerDatas::EMessageType::SOCIAL_ROYALE_HEART) hearts.push_back(message);
    std::ranges::stable_sort(hearts, {}, [](const auto& heart) { return ExtensionMethod::DoubleValue(heart->tm); });
    // With a limit of 3, one heart taken today and five in the inbox, the room is 2: the two
    // oldest stay and three are removed. A negative room is raised to 0, since as a size_t it
    // would become huge and nothing would be removed.
    const int room = ROYALE_SOCIAL_MESSAGE_MAX() - GetTodayRecievedMessage();
    for (size_t index = size_t(std::max(room, 0)); index < hearts.size(); ++index) {
        message_set.Remove(hearts[index]->id);
        deleteMsgList.push_back(hearts[index]->id);
    }
}

// Call this for each heart that is accepted; it lowers the room that CheckMessagePolicy leaves for
// the rest of the day.
void DiradAdizuz::CountMessage() { TAKEN.Note(); }

}  // namespace EventHelper
