#include "events/taro/Taro.h"

#include <algorithm>
#include <utility>

#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "data/AskEvents.h"
#include "data/PTEnums.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/events/TaroInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/events/TaroItem.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/values/Text.h"
#include "events/shared/Keep.h"
#include "events/shared/RoundRequest.h"
#include "events/taro/PopupTaro.h"
#include "server/KeptCalls.h"
#include "server/OfflineNotice.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "stage/records/Attempt.h"
#include "ui/popup/PopupManager.h"
#include "world/entry/ArrivalPopups.h"

namespace EventHelper {

using ServerDatas::CardTime;

void Taro::Reset() {
    EventBase::Reset();
    _lookedUpOn = {};
    _checkedDate = 0;
    cachedTodayCardID = cachedYesterDayCard = CardID::None;
}

// The cards

std::shared_ptr<ServerStatics::TaroItem> Taro::GetActiveCard(int dayOffset) const {
    const auto rounds = RunningOrInRewardTime();
    const auto* deck = Statics::Instance().taro_card();
    if (rounds.empty() || !deck) return nullptr;
    const CardTime day = CardTime::Today().AddDays(dayOffset);
    for (const auto& [id, card] : ServerModel::Instance().taro_card_set)
        if (card->IsReceived() && card->Date() == day) return deck->Get(card->id);
    return nullptr;
}

static const HookAnswer CARD_OF_HEARTS(AskEvents::CardOfHearts, [] {
    const Taro& cards = Taro::It();
    using enum Taro::CardID;
    return AskEvents::HeartCard{.isKnown = cards.CheckedDate() > 0,
                                .isTodays = cards.GetTodayCardID() == HEART,
                                .isYesterdays = cards.GetYesterdayCardID() == HEART,
                                .factor = cards.GetCardParam(HEART)};
});

static int Today() { return CardTime::Today().Plain().DayOfYear(); }

void Taro::CheckTodayCardID() {
    LookUpCards();
    _checkedDate = Today();
}

void Taro::LookUpCards() {
    const auto cardOf = [this](int dayOffset) {
        const auto card = GetActiveCard(dayOffset);
        return card ? CardID(card->card_id) : CardID::None;
    };
    // When a round follows the last without a pause, its cards have taken the place of yesterday's.
    const CardTime today = CardTime::Today(), before = std::exchange(_lookedUpOn, today);
    if (before != today) cachedYesterDayCard = before == today.AddDays(-1) ? cachedTodayCardID : CardID::None;
    if (const CardID yesterday = cardOf(-1); yesterday != CardID::None) cachedYesterDayCard = yesterday;
    cachedTodayCardID = cardOf(0);
}

float Taro::GetCardParam(CardID card) const {
    if (card == CardID::None) return 0;
    const auto* deck = Statics::Instance().taro_card();
    const auto row = deck ? deck->Get(int(card)) : nullptr;
    return row ? row->param : 0;
}

Taro::CardID Taro::CardOfStage() const {
    return Attempt::IsOn() ? CardID(Attempt::MarkOf(EVENT_ID)) : GetTodayCardID();
}

int Taro::CountInStage(CardID card, int usual) const { return CardOfStage() == card ? int(GetCardParam(card)) : usual; }

int Taro::BoosterCount(int itemId, int usual) const {
    switch (itemId) {
        case PTEnums::INGAME_ZUDAVU: return CountInStage(CardID::CRAB, usual);
        case PTEnums::INGAME_SKUNK: return CountInStage(CardID::SKUNK, usual);
        case PTEnums::INGAME_FERROW: return CountInStage(CardID::FERROW, usual);
        case PTEnums::INGAME_AX: return CountInStage(CardID::AXE, usual);
        default: return usual;
    }
}

int Taro::CashAtClear(int cash) const {
    const float factor = GetCardParam(CardID::CASH);
    return CardOfStage() == CardID::CASH && factor > 1 ? int(factor * float(cash)) : cash;
}

void Taro::AddToStageRecord(Json& events) const {
    if (IsActive()) events.Set("taro", int(CardOfStage()));
}

void Taro::AddPullCalls(Json& calls) {
    CheckTodayCardID();
    if (const int race = RaceToAskFor(); race > 0) calls.Add(Server::Instance().taro({}, race, true));
}

Routine Taro::Co_TakeAdvertReward(int placement, std::string itemIds) {
    const auto popup = PopupManager::Instance().GetPopup<PopupTaro>();
    if (placement == int(ADsWrapper::AdsType::TaroDoubleCash) && popup && popup->gameObject->IsActive() &&
        popup->onAdvertiseCallback)
        popup->onAdvertiseCallback(itemIds);
    co_return;
}

// The last draw

// "7,1,4,": in round 7 the cards 1 and 4. Another device of the player shows the gift, or has shown it.
static constexpr PlayerFlag<std::string> CARDS_BEFORE_DRAW{"TARO_CARDS_BEFORE_DRAW"};

void Taro::NoteDraw() {
    const auto& record = ServerModel::Instance().taro_info;
    std::string received = (record ? record->race_id : "") + ",";
    for (const auto& [id, card] : ServerModel::Instance().taro_card_set)
        if (card->IsReceived()) received += Text::Format("{0},", card->id);
    CARDS_BEFORE_DRAW.Set(received);
}

static int RaceOfNotedDraw() {
    const std::string before = CARDS_BEFORE_DRAW.Get();
    return ExtensionMethod::IntValue(before.substr(0, before.find(',')));
}

// The running round, or an earlier one whose last draw had no answer.
int Taro::RaceToAskFor() const {
    const auto rounds = RunningOrInRewardTime();
    return rounds.empty() ? RaceOfNotedDraw() : rounds.front()->subevent_id;
}

void Taro::FindUnseenGift() {
    const std::string before = CARDS_BEFORE_DRAW.Get();
    const auto* deck = Statics::Instance().taro_card();
    if (before.empty() || !deck || !HasJoined(RaceOfNotedDraw())) return;
    for (const auto& [id, card] : ServerModel::Instance().taro_card_set) {
        if (!card->IsReceived() || Text::Contains(before, Text::Format(",{0},", card->id))) continue;
        if (const auto row = deck->Get(card->id)) UnseenRewards::Add(CARDS_GIFT, row->item_ids);
        CARDS_BEFORE_DRAW.Forget();
    }
}

static const KeptCalls CLAIMS(Taro::LAST_GIFT, [](const Json&, const KeptCalls::Answer& answer) {
    if (answer) UnseenRewards::Add(Taro::LAST_GIFT, UnseenRewards::PaidFor(answer.data, ""));
});

void Taro::ClaimLastGift(int raceId, ServerCallback onTried) {
    CLAIMS.SendOnce(raceId, Server::Instance().taro_getFinalReward({}, raceId, true), std::move(onTried));
}

bool Taro::IsLastGiftDue(int raceId) {
    constexpr int CARDS = 5;
    const ServerModel& model = ServerModel::Instance();
    return HasJoined(raceId) && ExtensionMethod::IsNullOrEmpty(model.taro_info->taro_final_reward) &&
           std::ranges::count_if(model.taro_card_set, [](const auto& card) { return card.value->IsReceived(); }) >=
               CARDS;
}

int Taro::RoundOfRecords() const {
    const auto& record = ServerModel::Instance().taro_info;
    return record ? ExtensionMethod::IntValue(record->race_id) : 0;
}

std::function<void()> Taro::KeepRecords() const {
    return [putBack = EventHelper::Keep<&ServerModel::taro_info, &ServerModel::taro_card_set>()] {
        putBack();
        It().LookUpCards();
    };
}

// The last gift comes by itself within a day after the round. What the last draw has brought is shown at any time.
Routine Taro::Co_Settle(Row round, bool* isDone) {
    const int race = round->subevent_id;
    const bool isClaimable = IsClaimable(*round);
    *isDone = !isClaimable && RaceOfNotedDraw() != race;
    if (*isDone) co_return;
    const RoundRequest request([=](const ServerCallback& answered) { Server::Instance().taro(answered, race, false); });
    co_await request.Wait();
    if (!request.HasSucceeded() || HasOtherRecords(race)) co_return;
    LookUpCards();
    FindUnseenGift();
    *isDone = !isClaimable || !IsLastGiftDue(race);
    if (*isDone) co_return;
    const RoundRequest claim([=](const ServerCallback& answered) { ClaimLastGift(race, answered); });
    co_await claim.Wait();
    *isDone = claim.HasSucceeded();
}

// On the world map

bool Taro::HasJoined(int raceId) {
    const auto& record = ServerModel::Instance().taro_info;
    return record && ExtensionMethod::IntValue(record->race_id) == raceId;
}

int Taro::HurdleLevel() const {
    constexpr int ANY = 1;
    const bool goesOn =
        std::ranges::any_of(PreCheckedEvents, [](const auto& round) { return HasJoined(round->subevent_id); });
    return goesOn ? ANY : EventBase::HurdleLevel();
}

Routine Taro::Co_Refresh(int raceId) {
    const RoundRequest request(
        [=](const ServerCallback& answered) { Server::Instance().taro(answered, raceId, false); });
    co_await request.Wait();
    CheckTodayCardID();
}

bool Taro::WorldMapKickCondition_Intro() const {
    const auto rounds = RunningOrInRewardTime();
    return NetworkHelper::IsOnline() && !rounds.empty() && !rounds.front()->isExpired_uiOut() && !CheckBookmark();
}

Routine Taro::Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) {
    const auto rounds = RunningOrInRewardTime();
    const bool isEssential = reason == FlowStatus::EssentialCheck;
    if (rounds.empty() || isEssential) {
        const int race = RaceToAskFor();
        const bool isNewDay = race > 0 && _checkedDate != Today();
        if (isNewDay && NetworkHelper::IsOnline()) co_await Co_Refresh(race);
        else CheckTodayCardID();
        FindUnseenGift();
        co_return;
    }
    const int raceId = rounds.front()->subevent_id;
    if (reason != FlowStatus::Intro || skipProcess() || !WorldMapKickCondition_Intro()) co_return;
    if (!HasJoined(raceId)) co_await Co_Refresh(raceId);
    co_await ArrivalPopups::Co_Show<PopupTaro>();
}

Routine Taro::Co_ClickBanner(ServerStatics::PermanentEvent e) {
    if (!NetworkHelper::IsOnline()) {
        co_return OfflineNotice::Tell([this, e] { PopupManager::Instance().StartRoutine(Co_ClickBanner(e)); });
    }
    if (e.isExpired_uiOut()) co_return;
    Json calls = Json::Array();
    calls.Add(Server::Instance().taro({}, e.subevent_id, true));
    calls.Add(Server::Instance().advertise({}, true));
    const RoundRequest request(calls);
    co_await request.Wait();
    if (!request.HasSucceeded()) co_return;
    CheckTodayCardID();
    PopupManager::Instance().Show<PopupTaro>();
}

}  // namespace EventHelper
