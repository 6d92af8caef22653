#include "events/mission_event/MissionEvent.h"

#include <cmath>

#include "app/LoadingManager.h"
#include "core/ExtensionMethod.h"
#include "core/NetworkHelper.h"
#include "core/WaitForSignal.h"
#include "data/Invitations.h"
#include "data/ItemExtension.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/clocks/InfinityItemChecker.h"
#include "data/model/records/world/StructureStat.h"
#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/world/EventMission.h"
#include "data/statics/world/Mission.h"
#include "engine/values/Text.h"
#include "events/EventInvitation.h"
#include "events/shared/SheetReward.h"
#include "events/shared/Story.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/ServerLog.h"
#include "stage/InGameStarter.h"
#include "stage/records/InGameDataManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/SimplePopup.h"
#include "world/travel/MinimapCell.h"

namespace EventHelper {

namespace {

constexpr const char* INVITING_FROM =
    "AREA01_ABORTWORK_PICTURESUGGEST";  // a mission; before it the town needs the player
constexpr int HARD = 1;

void SendLog(const EventBase& event, int raceId, const char* action, Json details, bool sendingDirect) {
    Json data = Json::Object()
                    .Set("event", NamesOf(PermanentEventExtension::EEventId()).NameOf(event.EventId()))
                    .Set("race_id", ::Text::From(raceId))
                    .Set("action", action);
    for (const auto& [name, value] : details.Members()) data.Set(name, value);
    ServerLog::SendLog(EServerMethod::LOGS_STATS, "eventworld", data, sendingDirect);
}

}  // namespace

std::string MissionEvent::Text(std::string_view key) const {
    return ProjectExtensions::Locale(std::string(GetSeason().texts) + "_" + std::string(key));
}

void MissionEvent::AskToRide() const {
    const auto ride = [world = GetSeason().world] {
        if (NetworkHelper::IsOnline()) SimpleLoading::Show(0);  // offline no ride begins that would take it away
        LoadingManager::Instance().MoveWorld(LoadingManager::ESceneType(world));
    };
    SimplePopup::Alert_YesNo(Text("EVENT_MOVE_CONTENT"), ride, {}, Text("EVENT_MOVE_TITLE"));
}

int MissionEvent::GetRaceID() const {
    const auto rounds = Get(true, false);
    return rounds.empty() ? 0 : rounds.front()->subevent_id;
}

int MissionEvent::TotalScore() const {
    const auto rounds = Get(true, false);
    return rounds.empty() ? 0 : GetBackupData(rounds.front()->subevent_id);
}

TimeSpan MissionEvent::HotTimeLeftTime() const {
    return std::max(TimeSpan(), ServerModel::Instance().InfinityItemChecker->GetLeftTime(
                                    ItemExtension::INFINITY_SEASONAL_DECO_ITEM));
}

// Points

int MissionEvent::GetClearPoint() const { return GetClearPointInfo()[0]; }

std::vector<int> MissionEvent::GetClearPointInfo() const {
    const bool isHard = !InGameStarter::IsHighLevel() && InGameDataManager::it().CurrentUiMode() == HARD;
    const std::string points =
        ExtensionMethod::Get(Statics::Instance().systems, ESystem::SUMMER_EVENT_CLEAR_POINT, CLEAR_POINTS);
    const int base = ExtensionMethod::IntValue(ExtensionMethod::PartOf(points, isHard ? 1 : 0, ',').value_or(""));
    const float scale = std::max(ServerModel::Instance().InfinityItemChecker->GetSeasonalDecoCountScale(),
                                 IsHotTimeEvent() ? 2.f : 1.f);
    const int all = int(std::ceil(float(base) * scale));
    return {all, all - base};
}

void MissionEvent::UpdateClear(Json&, bool afterUpdated) {
    const auto rounds = Get(true, afterUpdated);
    const int gain = rounds.empty() ? 0 : GetClearPoint();
    if (gain == 0) return;
    const int race = rounds.front()->subevent_id, total = GetBackupData(race) + gain;
    SetBackupData(race, total);
    LogPoint(race, IsHotTimeEvent() ? "stage_clear/hottime" : "stage_clear", gain, total, true);
}

// On the map

bool MissionEvent::IsInvitationDue() const {
    return IsActive() && ServerStatics::Mission::IsClearedMission(INVITING_FROM) &&
           MinimapCell::CanEnter(std::string(NameOf(GetSeason().world))) &&
           !UserFlagExtension::Get(ServerModel::Instance().user_flag_set, GetSeason().introFlag);
}

bool MissionEvent::WorldMapKickCondition_Intro() const { return NetworkHelper::IsOnline() && IsInvitationDue(); }

Routine MissionEvent::Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) {
    if (!IsActive() || reason != FlowStatus::EssentialCheck) co_return;
    DressButtons();
    WaitForSignal answered;
    ServerAPI_info([answered](bool) mutable { answered.Signal(); }, GetRaceID(), false);
    co_await answered.Wait();
    if (skipProcess()) co_return;
    if (GameConfig::GetWorldInfo() == GetSeason().world) co_await Co_Return();
    else if (WorldMapKickCondition_Intro() && Invitations::Take(InvitationOf(*this))) co_await Co_Invite();
}

// The date is that of the last visit. Rounds can't be told apart by their number, since the world goes on through all.
bool MissionEvent::IsReturnDue() const {
    const int race = GetRaceID();
    return ServerStatics::EventMission::IsAllClear(EventId()) && HasDateData(race) &&
           GetDateData(race) < Get(true, false).front()->start_date;
}

Routine MissionEvent::Co_Return() {
    const bool isReturnDue = IsReturnDue();
    const int race = GetRaceID();
    if (isReturnDue || !HasDateData(race) || GetDateData(race) < Get(true, false).front()->start_date)
        SetDateData(race, Get(true, false).front()->serverTimeLocalOrGmt());
    if (!isReturnDue) co_return;
    WaitForSignal told;
    PlayStory(GetSeason().returnScript, [told]() mutable { told.Signal(); });
    co_await told.Wait();
}

void MissionEvent::GetFinalReward(const std::string& luaScript, std::function<void()> callback) {
    if (!ServerModel::Instance().structure_stat_set.Get(GetSeason().lastStructure))
        return PlayStory(luaScript, std::move(callback));
    if (callback) callback();
}

// Rewards

ServerDatas::Batch MissionEvent::ServerAPI_info(std::function<void(bool)> callback, int raceId, bool isBatch) {
    return Server::Instance().wreward(std::move(callback), GetCampaignKey(raceId), isBatch);
}

void MissionEvent::ServerAPI_reward(std::function<void(bool)> callback, int raceId, int rewardId) {
    ClaimSheetReward(std::move(callback), GetCampaignKey(raceId), rewardId, REWARD_SHEET_NAME);
}

// Statistics

void MissionEvent::LogPoint(int raceId, const std::string& reason, int diff, int /*total*/, bool sendingDirect) const {
    SendLog(*this, raceId, "add", Json::Object().Set("diff", ::Text::From(diff)).Set("reason", reason), sendingDirect);
}

void MissionEvent::LogMission(int raceId, const std::string& missionId, int diff, bool sendingDirect) const {
    SendLog(*this, raceId, "mission", Json::Object().Set("diff", ::Text::From(diff)).Set("mission_id", missionId),
            sendingDirect);
}

void MissionEvent::LogReward(int raceId, const std::string& reward, bool sendingDirect) const {
    SendLog(*this, raceId, "reward", Json::Object().Set("reward", reward), sendingDirect);
}

}  // namespace EventHelper
