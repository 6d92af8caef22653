#include "stage/records/Attempt.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "data/ItemIdsData.h"
#include "data/model/PlayerFlag.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/model/clocks/InfinityItemChecker.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/service/OfflineAction.h"
#include "device/adverts/ADsWrapper.h"
#include "events/EventHelper.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "storage/ELOCAL_DATA_KEY.h"

using OneChange = OfflineValidationDataManager::OneChange;

// Flags, so that they go the way of the payment.
static constexpr PlayerFlag<std::string> PAID_START{"PAID_START"};  // item ids, until the board takes touches
static constexpr PlayerFlag<std::string> ATTEMPT{"ATTEMPT"};        // the record, as JSON

namespace Key {
static constexpr const char* HEART = "heart";    // there when one was paid
static constexpr const char* ROUNDS = "rounds";  // by the event's id
static constexpr const char* MARKS = "marks";    // by the event's id
static constexpr const char* GOODS = "goods";    // endless ones
static constexpr const char* STATE = "state";    // none until its board takes touches
}  // namespace Key
static constexpr const char *ON = "on", *WON = "won", *OVER = "over";
static constexpr const char *ALL_OTHERS = "full", *SOME = "some";  // that the player has kept

static Json Record() {
    const std::string record = ATTEMPT.Get();
    return record.empty() ? Json() : Json::Parse(record);
}

static void SetState(const char* state) { ATTEMPT.Set(Record().Set(Key::STATE, state).WriteCompact()); }

// The start

static std::vector<int> EndlessNow() {
    InfinityItemChecker& goods = *ServerModel::Instance().InfinityItemChecker;
    std::vector<int> running = goods.GetActiveSpecialBlockItems();
    if (goods.GetSeasonalDecoCountScale() > 1) running.push_back(ItemExtension::INFINITY_SEASONAL_DECO_ITEM);
    return running;
}

void Attempt::Begin(const std::string& paidItemIds) {
    const OneChange change;
    if (paidItemIds.empty()) PAID_START.Forget();
    else PAID_START.Set(paidItemIds);
    Json record = Json::Object(), rounds = Json::Object(), marks = Json::Object();
    const auto isHeart = [](const ItemIdsData& item) { return item.item_type == ItemIdsData::HEART; };
    if (std::ranges::any_of(Paid(), isHeart))
        record.Set(Key::HEART, ServerModel::Instance().heartSimulator->IsFull() ? ALL_OTHERS : SOME);
    for (const EventHelper::EventBase* event : EventHelper::EventInstances()) {
        const std::string id = std::to_string(event->EventId());
        if (const auto open = event->RoundsForStages(); !open.empty()) rounds.Set(id, open.front()->subevent_id);
        if (const int mark = event->MarkForStages()) marks.Set(id, mark);
    }
    if (marks.Count() > 0) record.Set(Key::MARKS, marks);
    Json goods = Json::Array();
    for (const int group : EndlessNow()) goods.Add(group);
    if (goods.Count() > 0) record.Set(Key::GOODS, goods);
    ATTEMPT.Set(record.Set(Key::ROUNDS, rounds).WriteCompact());
}

static constexpr auto ADVERT = ADsWrapper::AdsType::InGameItemFerrow;
static constexpr const char *ON_HIS_WAY = "ON_HIS_WAY", *HERE = "HERE";

void Attempt::NoteAdvert() { ADsWrapper::HandInEarned(ADVERT, ON_HIS_WAY); }

void Attempt::OnStageShown() {
    if (const Json record = Record(); !record || record.Has(Key::STATE)) Begin("");
}

void Attempt::OnPlayable() {
    const OneChange change(false);
    PAID_START.Forget();
    ADsWrapper::SettleEarned(ADVERT, HERE);
    if (GameConfig::INGAME_TESTER || GameConfig::INGAME_MAP_EDITOR || EveryoneTubeManager::it().IsPlaying()) return;
    if (IsWon()) return;  // a developer's button
    SetState(ON);
    const InGameDataManager& record = InGameDataManager::it();
    const int ended = record.GetStageFailCount() + record.GetStageQuitCount();
    ELOCAL_DATA_KEY::INGAME_DATA_STAGE_TRY_COUNT.Set(std::max(record.GetStageTryCount(), ended) + 1);
    Json calls = Json::Array();
    for (auto* event : EventHelper::EventInstances()) event->OnStagePlayable(calls);
    if (calls.Count() > 0) Server::Instance().batch({}, calls);
}

void Attempt::BeginForNotedClear() {
    if (Record()) return;
    Begin("");
    if (!ServerModel::Instance().AreHeartsEndless()) ATTEMPT.Set(Record().Set(Key::HEART, SOME).WriteCompact());
}

void Attempt::OnWon() { SetState(WON); }

bool Attempt::IsWon() { return Record()[Key::STATE].View() == WON; }

bool Attempt::IsOn() { return Record() && Record()[Key::STATE].View() != OVER; }

void Attempt::End() { SetState(OVER); }

// What it has cost

static bool HasHeartGrownAgain() {
    return Record()[Key::HEART].View() != ALL_OTHERS && ServerModel::Instance().heartSimulator->IsFull();
}

std::vector<ItemIdsData> Attempt::Paid() {
    const std::string paid = PAID_START.Get();
    return paid.empty() ? std::vector<ItemIdsData>() : ItemIdsData::ParseItemIDs(paid);
}

void Attempt::GiveBack() {
    using ServerStatics::OfflineAction;
    const OneChange change(false);
    if (IsOn()) End();
    ADsWrapper::SettleEarned(ADVERT, ON_HIS_WAY);
    const std::vector<ItemIdsData> paid = Paid();
    if (paid.empty()) return;
    OfflineValidationDataManager& log = OfflineValidationDataManager::Instance();
    for (const ItemIdsData& item : paid) {
        const bool isHeart = item.item_type == OfflineAction::TYPE_HEART;
        if (isHeart && HasHeartGrownAgain()) continue;
        log.UpdateOfflineLog(isHeart ? OfflineAction::ID_GET_HEART_GAME : OfflineAction::ID_GET_ITME_GAME,
                             item.item_type, item.item_subId, item.item_count, true);
    }
    PAID_START.Forget();
}

bool Attempt::HasPaidHeart() { return Record().Has(Key::HEART); }
bool Attempt::IsHeartDue() { return HasPaidHeart() && !HasHeartGrownAgain(); }

// The events

std::optional<int> Attempt::RoundOf(int eventId) {
    const Json round = Record()[Key::ROUNDS][std::to_string(eventId)];
    return round ? std::optional(round.AsInt()) : std::nullopt;
}

int Attempt::MarkOf(int eventId) { return Record()[Key::MARKS][std::to_string(eventId)].AsInt(); }

std::vector<int> Attempt::EndlessGoods() {
    if (!IsOn()) return EndlessNow();
    const Json record = Record();
    std::vector<int> goods;
    for (const Json group : record[Key::GOODS].Items()) goods.push_back(group.AsInt());
    return goods;
}
