/*
 * Runs the course of a mission event for whichever season GetSeason describes. Co_CheckEvent is
 * the way in on the map: it claims rewards still due, then greets a returning player in the
 * event's world or invites one from elsewhere. Cleared stages come in through UpdateClear, which
 * works out the points and hands them to AddPoints; that adds them to the backup data of the
 * round, where TotalScore reads them. Logging is the last step of a change and goes through one
 * helper.
 */
#include "events/mission_event/MissionEvent.h"

#include <algorithm>

#include "app/LoadingManager.h"
#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/WaitForSignal.h"
#include "data/Invitations.h"
#include "data/ItemExtension.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/clocks/InfinityItemChecker.h"
#include "data/model/records/world/StructureStat.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/rewards/SkinCollectReward.h"
#include "data/statics/world/EventMission.h"
#include "data/statics/world/Mission.h"
#include "engine/values/Text.h"
#include "events/EventInvitation.h"
#include "events/mission_event/PopupMissionEventFinalReward.h"
#include "events/shared/RoundLog.h"
#include "events/shared/Story.h"
#include "locale/ProjectExtensions.h"
#include "stage/InGameStarter.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/Attempt.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "world/travel/MinimapCell.h"

namespace EventHelper {

// A mission. Before it the town needs the player.
static constexpr const char* INVITING_FROM = "AREA01_ABORTWORK_PICTURESUGGEST";

std::string MissionEvent::Text(std::string_view key) const {
    return ProjectExtensions::Locale(std::string(GetSeason().texts) + "_" + std::string(key));
}

void MissionEvent::AskToRide() const {
    // The world is copied into the callback, so it needs nothing of this event later. The cast
    // keeps the number, so both enums need the same one for an event's world.
    const auto ride = [world = GetSeason().world] {
        LoadingManager::Instance().MoveWorld(LoadingManager::ESceneType(world));
    };
    SimplePopup::Alert_YesNo(Text("EVENT_MOVE_CONTENT"), ride, {}, Text("EVENT_MOVE_TITLE"));
}

int MissionEvent::GetRaceID() const {
    const auto rounds = Running();
    return rounds.empty() ? 0 : rounds.front()->subevent_id;
}

int MissionEvent::TotalScore() const {
    const auto rounds = Running();
    return rounds.empty() ? 0 : GetBackupData(rounds.front()->subevent_id);
}

TimeSpan MissionEvent::HotTimeLeftTime() const {
    return std::max(TimeSpan(), ServerModel::Instance().InfinityItemChecker->GetLeftTime(
                                    ItemExtension::INFINITY_SEASONAL_DECO_ITEM));
}

// Points

int MissionEvent::GetClearPoint() const { return GetClearPointInfo()[0]; }

// A season's points for a clear, and for a hard one
static constexpr Setting SUMMER_EVENT_CLEAR_POINT{"summer_event_clear_point", "10,20"};

// Hot time ran when the player pressed "Play".
static bool IsStageHot() {
    return std::ranges::count(Attempt::EndlessGoods(), ItemExtension::INFINITY_SEASONAL_DECO_ITEM) > 0;
}

// Picks one number of the setting, then doubles it in hot time. With "10,20", a hard stage in hot
// time has kind 1 and base 20, so the result is {40, 20}; a normal stage without it gives {10, 0}.
std::vector<int> MissionEvent::GetClearPointInfo() const {
    const std::string points = SUMMER_EVENT_CLEAR_POINT();
    const int kind = InGameStarter::IsHard() ? 1 : 0;
    const int base = ExtensionMethod::IntValue(ExtensionMethod::PartOf(points, kind, ',').value_or(""));
    const int all = IsStageHot() ? 2 * base : base;
    return {all, all - base};
}

std::optional<ClearReward> MissionEvent::UpdateClear(Json&, bool afterUpdated) {
    const auto round = RoundOfStage(afterUpdated);
    const auto points = GetClearPointInfo();
    if (!round || points[0] == 0) return std::nullopt;
    // The first number already holds the bonus; the second only tells how much of it that was, so
    // the two must not be added.
    AddPoints(*round, IsStageHot() ? "stage_clear/hottime" : "stage_clear", points[0]);
    return ClearReward{points[0], points[1], std::string(ASSETBUNDLE_KEY()), GetSeason().clearPicture,
                       GetSeason().clearBanner};
}

void MissionEvent::AddPoints(int raceId, const std::string& reason, int gain) {
    const int total = GetBackupData(raceId) + gain;
    SetBackupData(raceId, total);
    LogPoint(raceId, reason, gain, total, true);
}

// On the map

bool MissionEvent::IsInvitationDue() const {
    return IsActive() && ServerStatics::Mission::IsClearedMission(INVITING_FROM) &&
           MinimapCell::CanEnter(std::string(NameOf(GetSeason().world))) && !GetSeason().isInvited.Get();
}

bool MissionEvent::WorldMapKickCondition_Intro() const { return NetworkHelper::IsOnline() && IsInvitationDue(); }

// The popup behind a mission's story hands its reward over. Whoever has closed the game in between gets it by this,
// also when the round is over: all rounds have one number. The last reward is one more mission, and waits in the popup.
static void PayForMissions(const MissionEvent& event) {
    using ServerStatics::EventMission;
    const Statics& tables = Statics::Instance();
    // Any row of the event will do, running or not, as the claim only needs the number. Without a
    // row nothing is paid.
    const auto round = RowFilter::First(tables.permanent_event, [&](const ServerStatics::PermanentEvent& row) {
        return row.event_id == event.EventId();
    });
    // Counts by the same conditions as the popup's mission list, so both agree on when a reward is
    // reached.
    const auto done = std::ranges::count_if(tables.event_mission, [&](const auto& row) {
        const EventMission& mission = *row.value;
        return mission.event_id == event.EventId() && mission.type == ServerStatics::Mission::NORMAL &&
               mission.CheckEnabled() && mission.IsCleared();
    });
    // With five missions done, rewards at 3 and 5 are claimed and one at 8 is not. A colon marks
    // item ids; the last reward has none and is skipped.
    for (const auto& [id, reward] : tables.skin_collect_reward)
        if (round && reward->event_id == event.EventId() && reward->total_point <= done &&
            ::Text::Contains(reward->item_ids, ":"))
            event.ServerAPI_reward(round->subevent_id, reward->id);
}

Routine MissionEvent::Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) {
    // Comes before the round is looked up, because rewards may be due when none is left to show.
    if (reason == FlowStatus::EssentialCheck) PayForMissions(*this);
    const auto round = RoundToShow();
    if (!round || reason != FlowStatus::EssentialCheck) co_return;
    DressButtons();
    ServerAPI_info(round->subevent_id);
    // Buttons and server info are brought up to date even when the rest is skipped.
    if (skipProcess()) co_return;
    if (GameConfig::GetWorldInfo() == GetSeason().world) co_await Co_Return(*round);
    else if (WorldMapKickCondition_Intro() && Invitations::Take(InvitationOf(*this))) co_await Co_Invite();
}

// The date is that of the last visit. Rounds can't be told apart by their number, since the world goes on through all.
Routine MissionEvent::Co_Return(ServerStatics::PermanentEvent round) {
    const int race = round.subevent_id;
    // A round is new when there was no visit yet or the noted one is older than the round's start.
    // Noted on day 3, a round that starts on day 10 is new; noted on day 12, it isn't.
    const bool hasBeenHere = HasDateData(race), isNewRound = !hasBeenHere || GetDateData(race) < round.start_date;
    if (!isNewRound) co_return;
    // Written once a round and before the story, so leaving halfway doesn't bring the greeting
    // back in the same round.
    SetDateData(race, round.serverTimeLocalOrGmt());
    // A first visit only leaves its date; the greeting is for those who have been here before and
    // built everything.
    if (!hasBeenHere || !ServerStatics::EventMission::IsAllClear(EventId())) co_return;
    WaitForSignal told;
    PlayStory(GetSeason().returnScript, told);
    co_await told.Wait();
}

void MissionEvent::GetFinalReward(const std::string& luaScript, std::function<void()> callback) {
    // The callback goes to the story, or runs at once if the structure stands. Calling an empty
    // one would throw.
    if (!ServerModel::Instance().structure_stat_set.Get(GetSeason().lastStructure))
        return PlayStory(luaScript, std::move(callback));
    if (callback) callback();
}

// Statistics

static void SendLog(const EventBase& event, int raceId, const char* action, const Json& details, bool sendingDirect) {
    Json data = Json::Object().Set("action", action);
    for (const auto& [name, value] : details.Members()) data.Set(name, value);
    SendRoundLog(event, "eventworld", raceId, data, sendingDirect);
}

void MissionEvent::LogPoint(int raceId, const std::string& reason, int diff, int /*total*/, bool sendingDirect) const {
    SendLog(*this, raceId, "add", Json::Object().Set("diff", ::Text::From(diff)).Set("reason", reason), sendingDirect);
}

void MissionEvent::LogMission(int raceId, const std::string& missionId, int diff, bool sendingDirect) const {
    // A purchase arrives with its price negated: 30 points spent are logged as a diff of -30.
    SendLog(*this, raceId, "mission", Json::Object().Set("diff", ::Text::From(diff)).Set("mission_id", missionId),
            sendingDirect);
}

void MissionEvent::LogReward(int raceId, const std::string& reward, bool sendingDirect) const {
    SendLog(*this, raceId, "reward", Json::Object().Set("reward", reward), sendingDirect);
}

// Around a stage

void MissionEvent::OnStartPopup(PopupInGameStart& popup) {
    if (IsActive()) popup.ShowEventBanner(ASSETBUNDLE_KEY(), GetSeason().startBanner, GetClearPoint());
}

// True means the popup is of the type handled here, even when nothing opens because another popup
// is up or the picture is empty.
bool MissionEvent::OnTownPopup(const std::type_info& popup, const std::string& picture) {
    if (popup != typeid(PopupMissionEventFinalReward)) return false;
    if (PopupManager::Instance().hasNoPopup() && !ExtensionMethod::IsNullOrEmpty(picture))
        PopupManager::Instance().Show<PopupMissionEventFinalReward>(
            {{PopupMissionEventFinalReward::EParam::sprite_name, picture}});
    return true;
}

}  // namespace EventHelper
