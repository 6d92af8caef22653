#include "events/coffee_cave/CoffeeCave.h"

#include <algorithm>

#include "core/platform/NetworkHelper.h"
#include "data/TimeManager.h"
#include "data/model/records/races/CoffeeInfo.h"
#include "data/statics/Setting.h"
#include "data/statics/Stage.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/Text.h"
#include "events/coffee_cave/PopupCoffeeCave.h"
#include "events/coffee_cave/PopupCoffeeCaveStart.h"
#include "events/shared/StagePoints.h"
#include "puzzle/goals/MissionManager.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/IndicatorUI.h"
#include "ui/popup/PopupManager.h"
#include "world/WorldMapManager.h"

using ServerStatics::PermanentEvent;

namespace EventHelper {

static constexpr int HOURS_TO_WASH = 2;
static constexpr int CLAIMED_WITHOUT_PLACE = -1;

// Beans

// Coffee beans for a clear, a hard one, each day, and a loss
static constexpr Setting COFFEE_CAVE_REWARD_BEAN{"coffee_cave_reward_bean", "5,10,3,1"};

int CoffeeCave::GetRewardBeanCount(E_REWARD_TYPE type) {
    const std::string amounts = COFFEE_CAVE_REWARD_BEAN();
    return ExtensionMethod::IntValue(ExtensionMethod::PartOf(amounts, int(type), ',').value_or(""));
}

int CoffeeCave::GetClearBeanCount() {
    static constexpr int HARD = 1;
    const auto stage = Statics::Instance().GetStage(MissionManager::it().StageId(), MissionManager::it().WorldId());
    const bool isHard = stage && stage->ui_mode == HARD;
    return GetRewardBeanCount(isHard ? E_REWARD_TYPE::hard_clear : E_REWARD_TYPE::normal_clear);
}

// What the banner shows comes with an arrival, and the race may have begun since. Each is asked for once: whoever has
// no part in it yet has nothing to show.
bool CoffeeCave::HasBanner() const {
    const auto races = RunningOrInRewardTime();
    return ServerModel::Instance().coffee_info || (!races.empty() && races.front()->subevent_id == _askedRace);
}

void CoffeeCave::OnRunningOnMap() {
    const auto races = RunningOrInRewardTime();
    if (races.empty() || HasBanner()) return;
    const int race = races.front()->subevent_id;
    const auto onAnswered = WhileThere(*this, [this, race](bool) {
        _askedRace = race;
        if (WorldMapManager::Instance()) WorldMapManager::Instance()->ResetTimeEvent();
    });
    Server::Instance().coffee(onAnswered, race, false);
}

// The cellar

std::shared_ptr<ServerDatas::CoffeeInfo> CoffeeCave::EntryIn(int raceId) {
    const auto entry = ServerModel::Instance().coffee_info;
    return entry && ExtensionMethod::IntValue(entry->race_id) == raceId ? entry : nullptr;
}

int CoffeeCave::Beans(int raceId) {
    const auto entry = EntryIn(raceId);
    return entry ? ExtensionMethod::IntValue(entry->bean) : 0;
}

int CoffeeCave::CleanCups(int raceId) {
    const auto entry = EntryIn(raceId);
    return entry ? std::clamp(ExtensionMethod::IntValue(entry->mug), 0, ALL_CUPS) : ALL_CUPS;
}

TimeSpan CoffeeCave::TimeToWash(int raceId) {
    const auto entry = EntryIn(raceId);
    if (!entry) return {};
    const double start = ExtensionMethod::DoubleValue(entry->wash_start);
    return TimeManager::GetTimeFromUnixTimeStamp(start, false).AddHours(HOURS_TO_WASH) - TimeManager::GetUtcNow();
}

std::shared_ptr<ServerStatics::CoffeeCave> CoffeeCave::CoffeeOf(const std::string& id) {
    return Statics::Instance().coffee_cave.Get(ExtensionMethod::IntValue(id));
}

// The standing

int CoffeeCave::GetRaceID() const {
    const auto races = RunningOrInRewardTime();
    return races.empty() ? 0 : races.front()->subevent_id;
}

GroupRanking CoffeeCave::GetSortedUsers() const {
    const ServerModel& model = ServerModel::Instance();
    const auto entry = model.coffee_info;
    // The player's own points may be newer than the group.
    if (const auto mine = entry ? model.group_coffee_info_set.Get(entry->user_id) : nullptr)
        mine->SetScore(entry->score);
    return RankingOf(model.group_coffee_info_set);
}

int CoffeeCave::Points() const {
    const auto entry = ServerModel::Instance().coffee_info;
    return entry ? ExtensionMethod::IntValue(entry->score) : 0;
}

int CoffeeCave::RaceOfEntry() const {
    const auto& entry = ServerModel::Instance().coffee_info;
    return entry ? ExtensionMethod::IntValue(entry->race_id) : 0;
}

int CoffeeCave::ClaimedRank() const {
    const auto entry = ServerModel::Instance().coffee_info;
    if (!entry || ExtensionMethod::IsNullOrEmpty(entry->rank)) return 0;
    const int rank = ExtensionMethod::IntValue(entry->rank);
    return rank == 0 ? CLAIMED_WITHOUT_PLACE : rank;
}

std::string CoffeeCave::PrizeOf(int rank) const {
    for (const auto& [id, row] : Statics::Instance().coffee_cave)
        if (row->MyType() == ServerStatics::CoffeeCave::EType::rank && row->condition == rank) return row->reward;
    return {};
}

int CoffeeCave::PrevRank(int race) const { return PopupCoffeeCave::SEEN.In(race).rank; }

// The hot time

std::shared_ptr<PermanentEvent> CoffeeCave::GetHotTimeEvent() const {
    std::shared_ptr<PermanentEvent> first;
    for (const auto& [id, run] : Statics::Instance().permanent_event) {
        const bool isToCome = run->event_id == PermanentEventExtension::COFFEE_EVENT_HOTTIME && run->CheckEnabled() &&
                              run->end_date >= run->serverTimeLocalOrGmt();
        if (isToCome && (!first || run->start_date < first->start_date)) first = run;
    }
    return first;
}

bool CoffeeCave::IsHotTimeEvent() const {
    const auto run = GetHotTimeEvent();
    return run && run->start_date <= run->serverTimeLocalOrGmt();
}

// The map

void CoffeeCave::ShowPopup() const { PopupManager::Instance().Show<PopupCoffeeCave>(); }

bool CoffeeCave::WorldMapKickCondition_Intro() const {
    const auto races = Running();
    return NetworkHelper::IsOnline() && !races.empty() &&
           !ELOCAL_DATA_KEY::COFFEE_CAVE_INTRO.In(races.front()->subevent_id).Get();
}

Routine CoffeeCave::Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) {
    const bool isShown = reason == FlowStatus::EndReward || reason == FlowStatus::Intro;
    if (isShown && skipProcess()) co_return;
    if (reason == FlowStatus::Intro && WorldMapKickCondition_Intro()) {
        PopupManager::Instance().Show<PopupCoffeeCaveStart>();
        ELOCAL_DATA_KEY::COFFEE_CAVE_INTRO.In(Running().front()->subevent_id).Set(true);
    }
    co_await GroupRace::Co_CheckEvent(reason, skipProcess);
}

Routine CoffeeCave::Co_ClickBanner(int raceId) {
    co_await Co_RefreshForPlayer(raceId);
    ShowIfKnown(raceId);
}

// The calls

void CoffeeCave::AddStandingCalls(Json& calls, int raceId) {
    calls.Add(Server::Instance().coffee({}, raceId, true));
    calls.Add(Server::Instance().coffee_group({}, raceId, true));
    calls.Add(Server::Instance().userflag({}, true));
    calls.Add(Server::Instance().userAttr({}, true));  // what a purchase has cost, when its answer was lost
}

void CoffeeCave::AddPendingPoints(Json& calls, int version) {
    const int beans = GetProgressData(version), points = GetBackupData(version);
    if (beans <= 0 && points <= 0) return;
    Server& server = Server::Instance();
    if (!EntryIn(version)) calls.Add(server.coffee({}, version, true));
    if (beans > 0)
        StagePoints::Add(calls, server.coffee_addBean({}, version, beans, true),
                         {.event = EVENT_ID, .round = version, .progress = beans});
    if (points > 0)
        StagePoints::Add(calls, server.coffee_addScore({}, version, points, true),
                         {.event = EVENT_ID, .round = version, .backup = points});
}

// What costs coins must not be repeated with the points, so these have a request of their own. Milk that the server has
// failed at goes first, since it counts for the last coffee only.
void CoffeeCave::Send(int raceId, const std::function<void(Json& calls)>& addCalls,
                      std::function<void(bool)> answered) {
    if (StagePoints::OnTheirWay(EVENT_ID, raceId).backup > 0) KeptCalls::SendAgain({});
    Json waiting = Json::Array(), calls = Json::Array();
    AddPendingPoints(waiting, raceId);
    if (waiting.Count() > 0) StagePoints::Send({}, waiting);
    else if (!EntryIn(raceId)) calls.Add(Server::Instance().coffee({}, raceId, true));
    addCalls(calls);
    Server::Instance().batch(std::move(answered), calls);
}

void CoffeeCave::AddPoured(int raceId, int points, std::function<void(bool)> answered) {
    SetBackupData(raceId, GetBackupData(raceId) + points);
    if (const auto entry = EntryIn(raceId)) entry->game = 0;
    Json calls = Json::Array();
    AddPendingPoints(calls, raceId);
    StagePoints::Send(std::move(answered), calls);
}

ServerDatas::Batch CoffeeCave::ClaimOfReward(int raceId, int rank) const {
    return Server::Instance().coffee_reward({}, raceId, rank, true);
}

std::optional<ServerDatas::Batch> CoffeeCave::ServerBatch_ChangeNickName(int raceId) {
    return Server::Instance().coffee_changeNickname({}, raceId, true);
}

// The stage

void CoffeeCave::AddBeans(Json& calls, int version, int beans) {
    calls.Add(SetProgressData(version, GetProgressData(version) + beans, true));
    if (NetworkHelper::IsOnline()) AddPendingPoints(calls, version);
}

std::optional<ClearReward> CoffeeCave::UpdateClear(Json& outJson, bool) {
    const auto race = RoundOfStage(true);
    if (!race) return std::nullopt;
    const int beans = GetClearBeanCount();
    AddBeans(outJson, *race, beans);
    return ClearReward{beans, 0, FACTS.bundle, "icon_bean164x164", ""};
}

void CoffeeCave::UpdateFail(Json& outJson, bool) {
    const auto race = RoundOfStage();
    const int beans = GetRewardBeanCount(E_REWARD_TYPE::stage_fail);
    if (!race || beans < 1) return;
    IndicatorUI::Show(IndicatorText::INDICATOR_COFFEE_CAVE_FAIL, {{IndicatorParam::item_count, Text::From(beans)}},
                      0.75f, IndicatorUI::TO_LOWER_EDGE);
    AddBeans(outJson, *race, beans);
}

}  // namespace EventHelper
