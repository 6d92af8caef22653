#include "shop/TargetedOfferFilter.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Item.h"
#include "data/model/records/shop/CashshopTargetedOffer.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/offers/TargetedOffer.h"
#include "data/statics/shop/Payment.h"
#include "engine/values/Json.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "shop/TargetedOfferManager.h"
#include "stage/records/InGameDataManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"

using ExtensionMethod::IntValue;
using ServerStatics::Payment;
using ServerStatics::TargetedOffer;

// How often offers were opened

void TargetedOfferFilter::Init() {
    _offerCountByOfferId.Clear();
    const std::string counts = UserFlagExtension::GetText(UserFlagExtension::TARGETED_OFFER_COUNT_LIMIT);
    for (const std::string& entry : Text::Split(counts, ','))
        if (const auto parts = Text::Split(entry, ':'); parts.size() >= 2)
            _offerCountByOfferId.Set(IntValue(parts[0]), IntValue(parts[1]));
}

std::string TargetedOfferFilter::AddOfferCount(int offerId) {
    ++_offerCountByOfferId[offerId];
    std::string counts;
    for (const auto& [id, count] : _offerCountByOfferId) counts += Text::Format("{0}:{1},", id, count);
    return counts;
}

// One row

// An offer that came from the cache doesn't know its row, so the table is asked.
template <class Test> static bool HoldsOffer(Test test) {
    for (const auto& [id, held] : ServerModel::Instance().cashshop_targeted_offer_set)
        if (const auto row = Statics::Instance().targeted_offer.Get(IntValue(id)); row && test(*row)) return true;
    return false;
}

bool TargetedOfferFilter::Filter(const TargetedOffer& row, const OrderedMap<int, int>& sequencePositions) const {
    if (!ServerModel::Instance().cashshop_info) return false;  // the server has not yet said what the player holds
    if (row.group == TargetedOfferManager::META_DATA_ID_GROUP_ORDER ||
        row.category == TargetedOfferManager::META_DATA_EMPTY_WEIGHT_CATEGORY)
        return false;
    if (HoldsOffer([&](const TargetedOffer& held) { return held.group == row.group || held.category == row.category; }))
        return false;
    if (!CheckLimit(row)) return false;
    if (row.IsSequenceOffer() && !CheckSequenceOfferValid(row, sequencePositions)) return false;
    return GetCategoryResult(row);
}

// Categories

static bool GetAllLevelClearedCategoryResult(const TargetedOffer& row) {
    const auto seasons = EventHelper::RoundsOf(PermanentEventExtension::HIGH_LEVEL, false);
    if (seasons.empty()) return false;
    for (int world = 1; world <= GameConfig::NORMAL_WORLD_COUNT; ++world)
        if (StaticStageController::HasPlayableStageByEp(world)) return false;

    const int lastSeason =
        LocalDataManager::Instance().GetUserData<int>(ELOCAL_DATA_KEY::USER_TARGETED_OFFER_ICY_NIGHT_PACK_LAST_SEASON);
    if (lastSeason >= 1 && lastSeason == seasons.front()->subevent_id) return false;
    const auto bought = Payment::GetLastPaymentByPaymentId(row.GetPaymentId());
    const auto date = bought ? ServerTime::Parse(*bought) : std::nullopt;
    return !date || seasons.front()->start() > seasons.front()->ByItsClock(*date);
}

static bool GetXItemYCountCategoryResult(const TargetedOffer& row) {
    const int itemId = IntValue(row.condition_val_1), most = IntValue(row.condition_val_2);
    for (const auto& [key, item] : ServerModel::Instance().item_set)
        if (item->item_id == itemId && item->count > 0) return item->count <= most;
    return most >= 0;
}

static bool GetAfterBuyingXPayment(const TargetedOffer& row) {
    const Json ids = Json::Parse(row.condition_val_1)["aos"];
    for (const Json id : ids.Items())
        if (Payment::GetPaymentCount(id.AsInt()) == 0) return false;
    return ids.IsArray() && ids.Count() > 0;
}

bool TargetedOfferFilter::GetCategoryResult(const TargetedOffer& row) {
    switch (row.category) {
        case CATEGORY_ID_N_LEVEL_CLEARED: return IntValue(row.condition_val_2) < ServerModel::Instance().currentStage();
        case CATEGORY_ID_ALL_LEVEL_CLEARED: return GetAllLevelClearedCategoryResult(row);
        case CATEGORY_ID_N_LEVEL_FAILED_X_TIMES:
            return InGameDataManager::it().GetStageFailCount() >= IntValue(row.condition_val_1);
        case CATEGORY_ID_X_ITEM_Y_COUNT: return GetXItemYCountCategoryResult(row);
        case CATEGORY_ID_AFTER_BUYING_X_PAYMENT: return GetAfterBuyingXPayment(row);
        case CATEGORY_ID_CHECK_ONLY_LIMIT_DATA: return true;
        default: return false;
    }
}

// Limits

static bool CheckLimitLevel(const Json& limit) {
    const int stage = ServerModel::Instance().currentStage();
    const int wanted = limit.Has("chk") ? limit["chk"].AsInt() : 1;
    const auto passes = [&](const char* key) {
        const int level = limit[key].AsInt();
        return !limit.Has(key) || int(stage > level) - int(stage < level) == wanted;
    };
    return passes("s1") && passes("total");
}

static bool CheckPayDataLimit(const Json& limit) {
    const int days = limit["day"].AsInt();
    const DateTime since = days > 0 ? ServerModel::Instance().serverTime().AddDays(-days) : DateTime();
    const auto passes = [&](const char* key, int value) {
        return !limit.Has(key) || TargetedOfferFilter::CheckInequality(limit[key].View(), value);
    };
    return passes("total", days > 0 ? Payment::GetPaymentTotalPriceSince(since) : Payment::GetTotalPaymentValue()) &&
           passes("avr", int(Payment::GetPaymentAveragePriceSince(since))) &&
           passes("cnt", days > 0 ? Payment::GetPaymentInDays(days) : Payment::GetTotalPaymentCount());
}

static bool CheckPaymentHistory(const TargetedOffer& row) {
    const auto payment = Payment::GetPaymentById(row.GetPaymentId());
    if (row.GetPaymentId() < 0 || !payment || !Payment::CheckPaymentCount(*payment)) return false;
    for (const Json limit : row.GetLimitPayInfo().Items())
        if (!CheckPayDataLimit(limit)) return false;
    return true;
}

bool TargetedOfferFilter::CheckLimit(const TargetedOffer& row) const {
    const int mostOpenings = row.GetOfferCount();
    if (mostOpenings > 0 && _offerCountByOfferId.Get(row.id) >= mostOpenings) return false;
    return row.GetLimitVersion() && CheckLimitLevel(row.GetLimitLevel()) && CheckPaymentHistory(row);
}

static bool GetInequalityResult(int left, std::string_view sign, int right) {
    if (sign == "<=") return left <= right;
    if (sign == "<") return left < right;
    if (sign == ">=") return left >= right;
    if (sign == ">") return left > right;
    return (sign == "==" || sign == "=") && left == right;
}

// What stands before the P is judged at the P, and what follows it at the end.
bool TargetedOfferFilter::CheckInequality(std::string_view text, int value) {
    text = Text::Trim(Text::Trim(text), "\"");
    if (!Text::Contains(text, "P") || text.back() == ',' || text.back() == ' ') return false;
    std::string sign, number;
    for (size_t place = 0; place < text.size(); ++place) {
        const char letter = text[place];
        if (letter == '<' || letter == '>' || letter == '=') sign += letter;
        if (letter >= '0' && letter <= '9') number += letter;
        if (letter != 'P' || number.empty()) continue;

        if (!GetInequalityResult(IntValue(number), sign, value)) return false;
        if (place + 1 == text.size()) return true;
        sign = number = "";
    }
    return GetInequalityResult(value, sign, IntValue(number));
}

// Chains

TargetedOfferFilter::Row TargetedOfferFilter::GetNextSequenceOffer(int sequenceGroup, int offerId) const {
    Rows chain;
    for (const auto& [id, row] : Statics::Instance().targeted_offer)
        if (row->sequence_offer_group == sequenceGroup) chain.push_back(row);
    std::ranges::stable_sort(chain, {}, &TargetedOffer::id);
    if (offerId <= 0) return chain.empty() ? nullptr : chain.front();

    auto next = std::ranges::find(chain, offerId, &TargetedOffer::id);
    if (next == chain.end() || ++next == chain.end()) return nullptr;
    return CheckLimit(**next) ? *next : nullptr;
}

bool TargetedOfferFilter::CheckSequenceOfferValid(const TargetedOffer& row,
                                                  const OrderedMap<int, int>& positions) const {
    const int chain = row.sequence_offer_group;
    if (HoldsOffer([chain](const TargetedOffer& held) { return held.sequence_offer_group == chain; })) return false;
    if (positions.IsEmpty()) return true;
    const Row next = positions.Has(chain) ? GetNextSequenceOffer(chain, positions.Get(chain)) : nullptr;
    return next && next->id == row.id;
}

// One of several

TargetedOfferFilter::Rows TargetedOfferFilter::FilterByGroupPriority(const Rows& rows,
                                                                     const std::vector<int>& groupOrder) {
    Rows first;
    for (const int group : groupOrder) {
        std::ranges::copy_if(rows, std::back_inserter(first), [group](const Row& row) { return row->group == group; });
        if (!first.empty()) break;
    }
    return first;
}

TargetedOfferFilter::Row TargetedOfferFilter::FilterByCategoryWeight(const Rows& rows,
                                                                     const OrderedMap<int, int>& weightControl) {
    if (rows.size() <= 1) return rows.empty() ? nullptr : rows.front();
    int sum = 0;
    for (const Row& row : rows) sum += row->category_weight;
    if (sum == 0) return nullptr;

    int drawn = Random::Int(0, sum + weightControl.Get(rows.front()->group));
    if (drawn >= sum) return nullptr;
    for (const Row& row : rows)
        if ((drawn -= row->category_weight) <= 0) return row;
    return nullptr;
}
