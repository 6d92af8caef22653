/*
 * Keeps the player's tacos, the race's story on the map and its server calls. After a stage,
 * UpdateClear and UpdateLastMoves pass through CountTacos, which saves the new sum and, when
 * online, has AddTacos put it among the calls. What stays unsent waits in the saved progress for
 * AddPendingPoints. The standing is read from ServerModel, where the player's entry may be null.
 * On the map Co_CheckEvent tells the stories, and OnTownPopup leads to OpenAtStand.
 */
#include "events/taco_racing/TacoRacing.h"

#include "core/GameConfig.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/records/events/UserRaceInfo.h"
#include "data/model/records/races/GroupRaceInfo.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/rewards/RaceReward.h"
#include "engine/values/Text.h"
#include "events/shared/RoundRequest.h"
#include "events/shared/StagePoints.h"
#include "events/shared/Story.h"
#include "events/taco_racing/PopupTacoRacing.h"
#include "puzzle/goals/MissionManager.h"
#include "server/Server.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "world/objects/WorldObject.h"
#include "world/script/WorldMapScriptEventManager.h"

namespace EventHelper {

// The standing

GroupRanking TacoRacing::GetSortedUsers() const { return RankingOf(ServerModel::Instance().group_race_info_set); }

int TacoRacing::Points() const {
    const auto entry = ServerModel::Instance().user_race_info;
    return entry ? entry->taco_cnt() : 0;
}

// 0 stands for no entry. The entry may belong to another race than the one running, so AddTacos
// compares this id before it relies on the entry.
int TacoRacing::RaceOfEntry() const {
    const auto& entry = ServerModel::Instance().user_race_info;
    return entry ? ExtensionMethod::IntValue(entry->race_id) : 0;
}

int TacoRacing::ClaimedRank() const {
    const auto entry = ServerModel::Instance().user_race_info;
    return entry ? entry->rank : 0;
}

// Comes from the popup's memory, so the comparison is with the ranking the player last saw there.
int TacoRacing::PrevRank(int race) const { return PopupTacoRacing::SEEN.In(race).rank; }

std::string TacoRacing::PrizeOf(int rank) const { return PrizeIn(Statics::Instance().taco_racing_reward(), rank); }

// The map

static bool IsPopupOpen() { return bool(PopupManager::Instance().GetPopup<PopupTacoRacing>()); }

void TacoRacing::ShowPopup() const { PopupManager::Instance().Show<PopupTacoRacing>(); }

bool TacoRacing::WorldMapKickCondition_Intro() const {
    const auto races = Running();
    // The test for an empty list must stay ahead of front(). Only the first running race is looked
    // at.
    return NetworkHelper::IsOnline() && !races.empty() &&
           !ELOCAL_DATA_KEY::TACO_RACING_SEASON.In(races.front()->subevent_id).Get();
}

auto TacoRacing::StoriesOf(const ServerStatics::PermanentEvent& race) -> Stories {
    // "a,b" gives the intro "a" and the arrival "b"; "a" alone gives neither. Names after the
    // second are ignored.
    const auto names = Text::Split(race.lua_script, ',');
    return names.size() < 2 ? Stories() : Stories{std::string(names[0]), std::string(names[1])};
}

Routine TacoRacing::Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) {
    const auto races = RunningOrInRewardTime();
    if (!races.empty()) {
        const int version = races.front()->subevent_id;
        const auto [intro, arrival] = StoriesOf(*races.front());
        const bool isOnline = NetworkHelper::IsOnline();
        const auto town = ScriptEventManager();
        // Online the arrival story plays only at the essential check, offline at whichever check
        // comes. The introduction below needs a connection.
        if (town && !arrival.empty() && (!isOnline || reason == FlowStatus::EssentialCheck))
            town->PlayScriptForce({}, arrival, false, true, false);
        if (isOnline && reason == FlowStatus::Intro && !skipProcess()) co_await Co_Introduce(version, intro);
    }
    co_await GroupRace::Co_CheckEvent(reason, skipProcess);
    // Holds the flow until the player has closed the popup, so the next step doesn't start behind
    // it.
    if (reason == FlowStatus::EndReward) co_await Until([] { return !IsPopupOpen(); });
}

// A race counts as introduced after its story, and at the latest with the popup, which notes it.
Routine TacoRacing::Co_Introduce(int version, std::string story) {
    if (!story.empty()) {
        // Lives in this routine, which waits for it right away, so it outlasts the story that
        // signals it.
        WaitForSignal told;
        PlayStory(story, told);
        co_await told.Wait();
        ELOCAL_DATA_KEY::TACO_RACING_SEASON.In(version).Set(true);
    }
    // A popup that is already open is neither shown again nor waited for.
    if (!IsPopupOpen() && ShowIfKnown(version)) co_await Until([] { return !IsPopupOpen(); });
}

// The calls

void TacoRacing::AddStandingCalls(Json& calls, int raceId) {
    calls.Add(Server::Instance().taco({}, true));
    calls.Add(Server::Instance().taco_group({}, raceId, true));
}

void TacoRacing::AddTacos(Json& calls, int version, int tacos) {
    // Nothing is lost by leaving here: the tacos are in the saved progress, and AddPendingPoints
    // can pick them up later.
    if (MustWaitForLastReward(version)) return;
    const auto entry = ServerModel::Instance().user_race_info;
    // Without an entry, or with one from another race, the call for the entry goes in first, ahead
    // of the tacos that are to be added to it.
    if (!entry || ExtensionMethod::IntValue(entry->race_id) != version) calls.Add(Server::Instance().taco({}, true));
    StagePoints::Add(calls, Server::Instance().taco_addWaffleCnt({}, tacos, true),
                     {.event = EVENT_ID, .round = version, .progress = tacos});
}

void TacoRacing::AddPendingPoints(Json& calls, int version) {
    if (const int tacos = GetProgressData(version); tacos > 0) AddTacos(calls, version, tacos);
}

// The stage

bool TacoRacing::IsAvailableStage() {
    if (EveryoneTubeManager::it().IsPlaying()) return false;
    return InGameDataManager::it().CurrentEpId() != GameConfig::world_1 ||
           MissionManager::it().TrimmedStageId() != InGameTutoManager::TUTO_STAGE_TACO;
}

static constexpr Setting BOMBS_LIMIT{"bombs_limit", 100};  // tacos of one stage that count

int TacoRacing::TacosOfClear() {
    // With the limit at its default of 100, a stage with 130 tacos counts as 100.
    const int most = BOMBS_LIMIT();
    return std::min(InGameDataManager::it().GetCreatedTacoCount(true), most);
}

std::optional<ClearReward> TacoRacing::UpdateClear(Json& outJson, bool afterUpdated) {
    // A new clear starts from zero. UpdateLastMoves leaves the number standing, so it adds only
    // what came after the clear and must run second.
    _countedTacos = 0;
    if (const auto race = RoundOfStage(afterUpdated)) CountTacos(outJson, *race);
    return std::nullopt;
}

std::optional<ClearReward> TacoRacing::UpdateLastMoves(Json& outJson) {
    if (const auto race = RoundOfStage(true)) CountTacos(outJson, *race);
    return std::nullopt;
}

void TacoRacing::CountTacos(Json& calls, int race) {
    // Replaces what this stage has already counted. With 10 saved and 5 made at the clear, the sum
    // is 10 + 5 - 0 = 15; if the last moves bring the stage to 8, it is 15 + 8 - 5 = 18, so the
    // stage has added 8 in all.
    const int made = TacosOfClear(), tacos = GetProgressData(race) + made - std::exchange(_countedTacos, made);
    // Saved whether online or not, and ahead of the sending, so an offline clear keeps its tacos.
    calls.Add(SetProgressData(race, tacos, true));
    if (NetworkHelper::IsOnline()) AddTacos(calls, race, tacos);
}

ServerDatas::Batch TacoRacing::ClaimOfReward(int, int rank) const {
    return Server::Instance().taco_reward({}, rank, true);
}

std::optional<ServerDatas::Batch> TacoRacing::ServerBatch_ChangeNickName(int) {
    return Server::Instance().taco_changeNickname({}, true);
}

// The stand in the town

bool TacoRacing::OnTownPopup(const std::type_info& popup, const std::string&) {
    // Other popups are left to whoever asks next. For this one the answer is true even if
    // OpenAtStand finds nothing to show.
    if (popup != typeid(PopupTacoRacing)) return false;
    OpenAtStand();
    return true;
}

// After its end the race is still shown to a player whose reward waits.
void TacoRacing::OpenAtStand() {
    if (!PopupManager::Instance().hasNoPopup()) return;
    const auto rounds = RunningOrInRewardTime();
    if (rounds.empty()) return;
    // Hands over this same method, so another try goes through all the checks again.
    if (!NetworkHelper::IsOnline()) return RoundRequest::TellOffline([this] { OpenAtStand(); });

    Json calls = Json::Array();
    const int race = rounds.front()->subevent_id;
    AddRefreshCalls(calls, race);
    // Noted before the calls go out, so the answer is judged by how the race stood at the tap.
    const bool isRunning = rounds.front()->GetLeftTime() > TimeSpan();
    const auto onAnswer = SimpleLoading::ShowUntil([this, race, isRunning](bool isAnswered) {
        // A race that is over needs a result still to be claimed. Without an answer the popup can
        // open all the same, if the standing of this race is already known.
        const bool isShown = ServerModel::Instance().user_race_info && (isRunning || HasUnclaimedResult());
        if (isShown && (isAnswered || IsStandingKnown(race))) WorldObject::ShowOverQuietTown(typeid(PopupTacoRacing));
    });
    StagePoints::Send(_reading.Of(race, onAnswer), calls);
}

}  // namespace EventHelper
