#include "events/hero/Hero.h"

#include <algorithm>

#include "core/platform/NetworkHelper.h"
#include "data/model/records/races/HeroInfo.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/rewards/RaceReward.h"
#include "events/hero/PopupHero.h"
#include "events/shared/StagePoints.h"
#include "server/Server.h"
#include "ui/popup/PopupManager.h"

namespace EventHelper {

// The gauge

static constexpr Setting HERO_INIT_GAUGE{"hero_init_gauge", 5};  // Tobble's power at the start of a race
static constexpr Setting HERO_MAX_GAUGE{"hero_max_gauge", 5};    // the power with which Tobble helps

int Hero::DEFAULT_PROGRESS() const { return HERO_INIT_GAUGE(); }
int Hero::MaxPower() const { return std::max(1, HERO_MAX_GAUGE()); }

bool Hero::IsGaugeFull() const {
    const auto race = RoundOfStage();
    return race && GetPower(*race) >= MaxPower();
}

// The standing

GroupRanking Hero::GetSortedUsers() const { return RankingOf(ServerModel::Instance().group_hero_info_set); }

int Hero::Points() const {
    const auto entry = ServerModel::Instance().hero_info;
    return entry ? entry->ClearCount() : 0;
}

int Hero::RaceOfEntry() const {
    const auto& entry = ServerModel::Instance().hero_info;
    return entry ? ExtensionMethod::IntValue(entry->race_id) : 0;
}

int Hero::ClaimedRank() const {
    const auto entry = ServerModel::Instance().hero_info;
    return entry ? ExtensionMethod::IntValue(entry->rank) : 0;
}

int Hero::PrevRank(int race) const { return PopupHero::SEEN.In(race).rank; }

std::string Hero::PrizeOf(int rank) const { return PrizeIn(Statics::Instance().hero_reward, rank); }

void Hero::ShowPopup() const { PopupManager::Instance().Show<PopupHero>(); }

// The calls

void Hero::AddStandingCalls(Json& calls, int raceId) {
    calls.Add(Server::Instance().hero({}, raceId, true));
    calls.Add(Server::Instance().hero_group({}, raceId, true));
}

// Stages since the player joined that neither the server nor this device has counted. After the end nobody can tell
// which of them belong to the race.
int Hero::UncountedClears(int version) const {
    const auto entry = ServerModel::Instance().hero_info;
    const bool isRunning = std::ranges::count(Running(), version, &ServerStatics::PermanentEvent::subevent_id) > 0;
    if (!entry || ServerDatas::HeroInfo::IsCheckServerModel(version) || !isRunning) return 0;
    const int counted = GetBackupData(version) + StagePoints::OnTheirWay(EVENT_ID, version).backup;
    return ServerModel::Instance().currentStage() - counted - entry->ClearCount() -
           ExtensionMethod::IntValue(entry->start_stage);
}

// They wait on this device until the server has them.
void Hero::AddUncounted(Json& calls, int version, int atLeast) {
    const int clears = GetBackupData(version) + std::max(UncountedClears(version), atLeast);
    if (clears <= 0) return;
    SetBackupData(version, clears);
    if (!NetworkHelper::IsOnline()) return;
    if (ServerDatas::HeroInfo::IsCheckServerModel(version)) calls.Add(Server::Instance().hero({}, version, true));
    StagePoints::Add(calls, Server::Instance().hero_clearStage({}, version, clears, true),
                     {.event = EVENT_ID, .round = version, .backup = clears});
}

std::optional<ClearReward> Hero::UpdateClear(Json& outJson, bool afterUpdated) {
    const auto race = RoundOfStage(afterUpdated);
    if (!race) return std::nullopt;
    AddUncounted(outJson, *race, 1);
    if (!IsUsingGauge) outJson.Add(SetPower(*race, GetPower(*race) + 1, true));
    SetPowerDirty(-1);
    return std::nullopt;
}

void Hero::UpdateFail(Json& outJson, bool skipFailBonus) {
    const auto race = RoundOfStage();
    if (!race) return;
    const int version = *race;
    if (GetPower(version) >= MaxPower()) outJson.Add(SetPower(version, 0, true));
    if (NetworkHelper::IsOnline()) AddPendingPoints(outJson, version);
    if (!skipFailBonus && !IsUsingGauge) outJson.Add(SetPower(version, GetPower(version) + 1, true));
    SetPowerDirty(-1);
    if (NetworkHelper::IsOnline()) outJson.Add(Server::Instance().userflag({}, true));
}

// The gauge may have been charged on another device.
Routine Hero::Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) {
    const bool refreshes = reason == FlowStatus::EssentialCheck && NetworkHelper::IsOnline();
    if (refreshes && !RunningOrInRewardTime().empty()) co_await Co_FetchFlags();
    co_await GroupRace::Co_CheckEvent(reason, skipProcess);
}

ServerDatas::Batch Hero::ClaimOfReward(int raceId, int rank) const {
    return Server::Instance().hero_reward({}, raceId, rank, true);
}

std::optional<ServerDatas::Batch> Hero::ServerBatch_ChangeNickName(int raceId) {
    return Server::Instance().hero_changeNickname({}, raceId, true);
}

}  // namespace EventHelper
