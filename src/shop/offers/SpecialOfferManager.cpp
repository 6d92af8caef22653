#include "shop/offers/SpecialOfferManager.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/PermanentEventExtension.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/UserInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/offers/SpecialOfferHvn.h"
#include "data/statics/shop/Payment.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "server/Server.h"

using ExtensionMethod::IntValue;
using ServerStatics::Payment;
using ServerStatics::SpecialOfferHvn;
using Offer = SpecialOfferManager::Offer;
using Offers = SpecialOfferManager::Offers;

// Choosing it

static Offers GetOfferList(const PermanentEventExtension::Runs& runs) {
    Offers offers;
    for (const auto& run : runs)
        for (const Offer& row : SpecialOfferHvn::GetOfferBySubId(run->subevent_id))
            if (std::ranges::count(offers, row->id, &SpecialOfferHvn::id) == 0) offers.push_back(row);
    return offers;
}

bool SpecialOfferManager::Init() {
    _specialOffer = nullptr;  // it may have been another player's
    if (ServerModel::Instance().currentStage() < EventHelper::OfferEventHurdleLevel()) return false;
    const auto runs = PermanentEventExtension::GetEnableListForUI(Statics::Instance().permanent_event,
                                                                  PermanentEventExtension::SPECIAL_OFFER);
    const Offers offers = GetOfferList(runs);
    if (offers.empty()) return false;

    _specialOffer = GetSpecialOfferByPriority(offers);
    if (!_specialOffer) return false;
    SetRound(*std::ranges::find(runs, _specialOffer->permanent_sub_id, &ServerStatics::PermanentEvent::subevent_id));
    return true;
}

static bool IsPurchased(const SpecialOfferHvn& row) {
    const auto payment = Payment::GetPaymentById(row.payment_id);
    const int limit = payment ? payment->max_pay_count : 1;
    static constexpr PlayerFlag<int> TAKEN{"free_offer_{0}"};
    const int taken = TAKEN.Of(row.payment_id).Get();
    return limit > 0 && std::max(taken, Payment::GetPaymentCount(row.payment_id)) >= limit;
}

static bool IsInCohort(const SpecialOfferHvn& row) {
    const auto holds = [](const std::string& kind, const std::string& numbers) {
        return ExtensionMethod::IsNullOrEmpty(kind) || SpecialOfferManager::IsPossibleOffer(IntValue(kind), numbers);
    };
    return holds(row.level_1, row.level_1_sub) && holds(row.level_2, row.level_2_sub);
}

Offer SpecialOfferManager::GetSpecialOfferByPriority(Offers offers) {
    std::erase_if(offers, [](const Offer& row) { return IsPurchased(*row) || !IsInCohort(*row); });
    const auto first = std::ranges::min_element(offers, {}, &SpecialOfferHvn::order);
    return first == offers.end() ? nullptr : *first;
}

// For whom it is meant

static bool GetResultByInequality(int lhs, int rhs, int code) {
    switch (code) {
        case 0: return lhs < rhs;
        case 1: return lhs <= rhs;
        case 2: return lhs == rhs;
        case 3: return lhs >= rhs;
        case 4: return lhs > rhs;
        default: return false;
    }
}

static int DaysSinceSignUp() {
    const ServerModel& player = ServerModel::Instance();
    const auto created = player.user_info ? DateTime::Parse(player.user_info->created) : std::nullopt;
    return created ? (player.serverTime() - *created).Days() : 0;
}

bool SpecialOfferManager::IsPossibleOffer(int kind, std::string_view numbers) {
    enum EKind { ACCOUNT_AGE = 1, PURCHASES_IN_DAYS, LAST_PRICE };
    constexpr int AT_MOST = 1;
    std::vector<int> parts;
    for (const std::string& part : Text::Split(numbers, ':')) parts.push_back(IntValue(part));

    const size_t count = parts.size();
    if (kind == ACCOUNT_AGE && (count == 1 || count == 2))
        return GetResultByInequality(DaysSinceSignUp(), parts[0], count == 2 ? parts[1] : AT_MOST);
    if (kind == PURCHASES_IN_DAYS && (count == 2 || count == 3))
        return GetResultByInequality(Payment::GetPaymentInDays(parts[0]), parts[1], count == 3 ? parts[2] : AT_MOST);
    return kind == LAST_PRICE && count == 2 &&
           GetResultByInequality(Payment::GetLastPaymentPrice(), parts[0], parts[1]);
}

// What they have bought

void SpecialOfferManager::SavePurchaseInfoLocalData(const SpecialOfferHvn& row) {
    const std::string bought = UserFlagExtension::SPECIAL_OFFER_PURCHASED_KEY.Get();
    UserFlagExtension::SPECIAL_OFFER_PURCHASED_KEY.Set(bought + (bought.empty() ? "" : ",") + Text::From(row.end_at));
}

std::vector<int> SpecialOfferManager::GetPurchasedOfferEndAtIds() {
    std::vector<int> ids;
    const std::string bought = UserFlagExtension::SPECIAL_OFFER_PURCHASED_KEY.Get();
    for (const std::string& id : Text::Split(bought, ','))
        if (!id.empty()) ids.push_back(IntValue(id));
    return ids;
}
