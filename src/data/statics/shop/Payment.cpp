/*
 * Registers the table "payment", picks products out of it by store, category or standard id, and
 * decides which of them are on offer. The lists all go through PaymentsOf, which keeps to one
 * store. GetAvailablePayment and IsPaymentBonusEventPlaying then ask IsOnOffer, which looks at the
 * event and at the player's purchases. The ids for the store are built here too, from the edition,
 * the market and the deploy level.
 */
#include "data/statics/shop/Payment.h"

#include <algorithm>
#include <map>

#include "core/ExtensionMethod.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "core/platform/QorPaymentSettings.h"
#include "data/PermanentEventExtension.h"
#include "data/statics/RowFilter.h"
#include "data/statics/RowTime.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "engine/values/Numbers.h"
#include "engine/values/Text.h"

static const bool readsPayment = TableReader::Add("payment", &StaticTables::payment);

namespace ServerStatics {

void Payment::Describe(Fields& field) {
    FIELDS(field, id, market, sub_market, _market_item_id, standard_id, event_id, type, category, order, name, price,
           won, price_KR, price_US, count, count_bonus, dc_count, bonus_type, bonus_percent, original_price,
           dc_price_percent, item_package_id, max_pay_count, max_pay_count_updated, price_symbol);
}

// Shared by Nonsense and GetPaymentCountSince, so that both take the same texts for "no date".
bool Payment::CountsAllPurchases(std::string_view day) { return ExtensionMethod::IsNullOrEmpty(day) || day == "0"; }

// The store is tested first, so test only sees products that are sold there.
template <class Test> static Payment::List PaymentsOf(std::string_view marketId, Test test) {
    Payment::List payments;
    for (const auto& [id, payment] : Statics::Instance().payment)
        if (payment->CheckSubMarket(marketId) && test(*payment)) payments.push_back(payment);
    return payments;
}

bool Payment::CheckSubMarket() const { return CheckSubMarket(QORCommon::currentMarketId()); }
bool Payment::CheckSubMarket(std::string_view marketId) const { return RowFilter::Holds(sub_market, marketId); }

// Any text that neither stands for all purchases nor is a date makes the row unusable, as the
// limit could not be counted from it.
const char* Payment::Nonsense() const {
    return CountsAllPurchases(max_pay_count_updated) || RowTime::IsDate(max_pay_count_updated)
               ? nullptr
               : "max_pay_count_updated";
}

std::string Payment::market_item_id() const {
    const bool isEuropean = QorPaymentSettings::BuildGroup() == QorPaymentSettings::REGION::EU;
    // In the EU edition "gb_gold_1" becomes "eu_gold_1"; elsewhere the id stays as in the table.
    return isEuropean ? Text::Replace(_market_item_id, "gb_", "eu_") : _market_item_id;
}

static std::string ProductEnding(QorPaymentSettings::MARKET marketWithout) {
    // Builds for service have no ending on any market. Otherwise a level of "DEV" gives ".dev".
    if (QorPaymentSettings::Market() == marketWithout || QorBuildSettings::IsService()) return "";
    return "." + Text::ToLower(QorBuildSettings::REFINED_DEPLOY_LEVEL());
}

std::string Payment::deployMarketItemId() const {
    // Buying leaves out the ending on GALAXY, while ConvertToDeployMaretItemId leaves it out on
    // ONE_STORE, so in a test build the two ids differ on these markets.
    return market_item_id() + ProductEnding(QorPaymentSettings::MARKET::GALAXY);
}

std::string Payment::ConvertToDeployMaretItemId(std::string_view marketItemId) {
    return std::string(marketItemId) + ProductEnding(QorPaymentSettings::MARKET::ONE_STORE);
}

std::shared_ptr<Payment> Payment::GetPaymentById(int paymentId) { return Statics::Instance().payment.Get(paymentId); }

Payment::List Payment::GetListByShopCategory(Category shopCategory) {
    return GetListByShopCategory(QORCommon::currentMarketId(), shopCategory);
}

Payment::List Payment::GetListByShopCategory(std::string_view marketId, Category shopCategory) {
    return PaymentsOf(marketId, [&](const Payment& payment) { return payment.category == int(shopCategory); });
}

Payment::List Payment::GetListByStandardId(std::string_view marketId, int standardId) {
    return PaymentsOf(marketId, [&](const Payment& payment) { return payment.standard_id == standardId; });
}

std::vector<std::string> Payment::GetProductIdListByMarket(std::string_view marketId) {
    std::vector<std::string> products;
    for (const auto& payment : PaymentsOf(marketId, [](const Payment&) { return true; })) {
        const std::string product = ConvertToDeployMaretItemId(payment->market_item_id());
        // Several payments may share one product of the store, which is then listed once, at its
        // first place.
        if (std::ranges::count(products, product) == 0) products.push_back(product);
    }
    return products;
}

Payment::List Payment::GetAvailablePayment(Category shopCategory) {
    const auto amount = [](const Payment& payment) { return Numbers::Add(payment.count, payment.count_bonus); };
    // The map is sorted by its key, which puts the result in the order of the slots.
    std::map<int, std::shared_ptr<Payment>> slots;
    for (const auto& payment : GetListByShopCategory(shopCategory)) {
        if (!payment->IsOnOffer()) continue;
        auto& kept = slots[payment->order];
        // At equal amounts the later row wins: 100 with a bonus of 20 gives way to a later 120
        // without one, but not to 110.
        if (!kept || amount(*kept) <= amount(*payment)) kept = payment;
    }
    List payments;
    for (const auto& [slot, payment] : slots) payments.push_back(payment);
    return payments;
}

bool Payment::IsPaymentBonusEventPlaying(Category shopCategory, int eventId) {
    return std::ranges::any_of(GetListByShopCategory(shopCategory), [&](const auto& payment) {
        // The payment must itself be on offer, so a running event whose products have reached
        // their limits counts as not playing.
        return payment->event_id == eventId && payment->bonus_type != 0 && payment->IsOnOffer();
    });
}

// Only the products of an event are taken away at their limit; the shop deals with the others.
bool Payment::IsOnOffer() const {
    // Comes first, since the count below relies on a usable max_pay_count_updated.
    if (Nonsense()) return false;
    // A product with event_id 0 stays on offer after its limit is reached. One with an event needs
    // the event to run and, if max_pay_count is above 0, a purchase left.
    return event_id <= 0 || (CheckEvent(event_id) && (max_pay_count <= 0 || CheckPaymentCount(*this)));
}

bool Payment::CheckEvent(int subeventId) {
    // An event may have several entries; one that is enabled is enough.
    return !PermanentEventExtension::GetEnableListBySubEventId(Statics::Instance().permanent_event, subeventId).empty();
}

bool Payment::CheckPaymentCount(const Payment& payment) {
    // With max_pay_count 3, two purchases since the date allow another and three don't. A limit of
    // 0 is settled without counting.
    return payment.max_pay_count == 0 ||
           GetPaymentCountSince(payment.id, payment.max_pay_count_updated) < payment.max_pay_count;
}

}  // namespace ServerStatics
