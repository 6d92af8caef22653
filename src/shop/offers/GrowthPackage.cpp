#include "shop/offers/GrowthPackage.h"

#include <algorithm>

#include "data/AskEvents.h"
#include "data/model/ServerModel.h"
#include "data/statics/Setting.h"
#include "data/statics/Stage.h"
#include "data/statics/Statics.h"
#include "data/statics/shop/Payment.h"
#include "device/push/PushNotificationController.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "shop/offers/PopupGrowthPackage.h"
#include "world/entry/ArrivalPopups.h"
#include "world/hud/WorldMapUI.h"

namespace EventHelper {

using ServerStatics::Payment;

static constexpr Setting GROWTH_STAGE_STEP{"growth_stage_step", 5};  // clears for each step of the growth package
static constexpr Setting GROWTH_REWARD_MAX{"growth_reward_max", 4};  // the steps of the growth package
// Hours for which stages count once the growth package is bought
static constexpr Setting GROWTH_REWARD_TIME{"growth_reward_time", 168};
// Minutes before the end of the growth package at which a player is reminded
static constexpr Setting GROWTH_PUSH_TIME{"growth_push_time", 1440};
static constexpr Setting GROWTH_REWARD{"growth_reward", "1:0:2000"};  // what each step of the growth package brings

int GrowthPackage::StageStep() { return std::max(GROWTH_STAGE_STEP(), 1); }
int GrowthPackage::RewardMax() { return std::max(GROWTH_REWARD_MAX(), 1); }
std::string GrowthPackage::RewardItems() { return GROWTH_REWARD(); }
static const HookAnswer REWARD_OF_CARD(AskEvents::RewardOfGrowth, GrowthPackage::RewardItems);

// Joining

static bool IsOfALaterSale(const ServerStatics::PermanentEvent& round, RoundTime purchase) {
    return std::ranges::any_of(Statics::Instance().permanent_event, [&](const auto& entry) {
        const ServerStatics::PermanentEvent& other = *entry.value;
        return other.event_id == round.event_id && round.start_date < other.start_date && other.start_date <= purchase;
    });
}

static std::optional<RoundTime> RecordedPurchase(const ServerStatics::PermanentEvent& round) {
    for (const auto& payment : Payment::GetListByShopCategory(Payment::Category::growth_pacakge)) {
        const auto text = Payment::GetLastPaymentByPaymentId(payment->id);
        const auto date = text ? ServerTime::Parse(*text) : std::nullopt;
        if (!date || round.ByItsClock(*date) < round.start_date) continue;
        if (!IsOfALaterSale(round, round.ByItsClock(*date))) return round.ByItsClock(*date);
    }
    return std::nullopt;
}

std::optional<RoundTime> GrowthPackage::JoinDate(const Row& round) const {
    if (HasDateData(round.subevent_id)) return GetDateData(round.subevent_id);
    return RecordedPurchase(round);
}

void GrowthPackage::Join(const Row& round) { SetDateData(round.subevent_id, round.serverTimeLocalOrGmt()); }

RoundTime GrowthPackage::GetEndTime(const Row& round) const {
    const auto joined = JoinDate(round);
    return joined ? joined->AddHours(GROWTH_REWARD_TIME()) : RoundTime();
}

// Stages and cards

int GrowthPackage::GetClearCount(const Row& round) const {
    return std::clamp(GetProgressData(round.subevent_id), 0, StageMax());
}

int GrowthPackage::GetRemainedStageCount(const Row& round) const {
    return StageStep() - GetClearCount(round) % StageStep();
}

float GrowthPackage::GetCurrentProgress(const Row& round) const {
    return float(GetClearCount(round)) / float(StageStep());
}

int GrowthPackage::GetCompletedRewardCount(const Row& round) const {
    const auto& offlineLog = OfflineValidationDataManager::Instance();
    return int(offlineLog.GetHvnRewardsHistory(GetCampaignKey(round.subevent_id)).size());
}

bool GrowthPackage::HasCardToClaim(const Row& round) const {
    return IsJoin(round) && GetClearCount(round) / StageStep() > GetCompletedRewardCount(round);
}

bool GrowthPackage::LeadsIntoNightShift(const Row& round) const {
    const int stagesLeft = ServerStatics::Stage::GetLastStage() + 1 - ServerModel::Instance().currentStage();
    return stagesLeft < StageMax() - GetClearCount(round);
}

// The cards that the player hasn't opened in time. Until then the popup hands them over.
std::vector<int> GrowthPackage::EarnedIn(const Round& round) const {
    std::vector<int> cards;
    if (!IsJoin(round) || GetEndTime(round) > round.serverTimeLocalOrGmt()) return cards;
    for (int card = 1; card <= GetClearCount(round) / StageStep(); ++card) cards.push_back(card);
    return cards;
}

// Whoever has bought it may go on beyond its end.
bool GrowthPackage::Owes(const Row& round) const {
    return IsJoin(round) && !IsCompletedAll(round) && GetEndTime(round) > round.serverTimeLocalOrGmt();
}

auto GrowthPackage::RoundsForStages(bool) const -> Rounds {
    const auto rounds = RunningOrInRewardTime();
    const bool counts = !rounds.empty() && IsJoin(*rounds.front()) &&
                        GetEndTime(*rounds.front()) >= rounds.front()->serverTimeLocalOrGmt();
    return counts ? rounds : Rounds();
}

std::optional<ClearReward> GrowthPackage::UpdateClear(Json& outJson, bool) {
    if (const auto round = RoundOfStage())
        outJson.Add(SetProgressData(*round, std::min(GetProgressData(*round) + 1, StageMax()), true));
    return std::nullopt;
}

void GrowthPackage::AddPullCalls(Json& calls) {
    if (const auto rounds = RunningOrInRewardTime(); !rounds.empty())
        calls.Add(Server::Instance().wreward({}, GetCampaignKey(rounds.front()->subevent_id), true));
}

// On the map

bool GrowthPackage::WorldMapKickCondition_IntermediateReward() const {
    const auto rounds = RunningOrInRewardTime();
    if (rounds.empty()) return false;
    const Row& round = *rounds.front();
    return HasCardToClaim(round) && GetEndTime(round) > round.serverTimeLocalOrGmt();
}

Routine GrowthPackage::Co_CheckEvent(FlowStatus reason, std::function<bool()>) {
    if (reason == FlowStatus::EssentialCheck) PayForEndedRounds();
    if (reason != FlowStatus::IntermediateReward || RunningOrInRewardTime().empty()) co_return;
    ClearRewardPopup();  // the next card calls again
    if (const auto display = WorldMapUI()) display->SetWorldMapUIEnable(true);
    co_await ArrivalPopups::Co_Show<PopupGrowthPackage>();
}

void GrowthPackage::PlanNotifications() const {
    using Controller = PushNotificationController;
    const auto rounds = RunningOrInRewardTime();
    if (rounds.empty() || !IsJoin(*rounds.front()) || IsCompletedAll(*rounds.front())) return;
    const double secondsLeft = (GetEndTime(*rounds.front()) - rounds.front()->serverTimeLocalOrGmt()).TotalSeconds();
    const int leadMinutes = GROWTH_PUSH_TIME();
    Controller::Plan(Controller::NOTI_ID::LOCAL_NOTI_GROWTH_REMAINED_TIME, secondsLeft - leadMinutes * 60,
                     Controller::EQuietHours::IGNORED);
}

}  // namespace EventHelper
