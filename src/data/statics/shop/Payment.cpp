#include "data/statics/shop/Payment.h"

#include <algorithm>
#include <map>

#include "core/ExtensionMethod.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "core/platform/QorPaymentSettings.h"
#include "data/PermanentEventExtension.h"
#include "data/model/ServerModel.h"
#include "data/model/records/shop/PaymentStatsTotal.h"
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

static bool CountsAllPurchases(std::string_view day) { return ExtensionMethod::IsNullOrEmpty(day) || day == "0"; }

template <class Test> static Payment::List PaymentsOf(std::string_view marketId, Test test) {
    Payment::List payments;
    for (const auto& [id, payment] : Statics::Instance().payment)
        if (payment->CheckSubMarket(marketId) && test(*payment)) payments.push_back(payment);
    return payments;
}

bool Payment::CheckSubMarket() const { return CheckSubMarket(QORCommon::currentMarketId()); }
bool Payment::CheckSubMarket(std::string_view marketId) const { return RowFilter::Holds(sub_market, marketId); }

const char* Payment::Nonsense() const {
    return CountsAllPurchases(max_pay_count_updated) || RowTime::IsDate(max_pay_count_updated)
               ? nullptr
               : "max_pay_count_updated";
}

std::string Payment::market_item_id() const {
    const bool isEuropean = QorPaymentSettings::BuildGroup() == QorPaymentSettings::REGION::EU;
    return isEuropean ? Text::Replace(_market_item_id, "gb_", "eu_") : _market_item_id;
}

static std::string ProductEnding(QorPaymentSettings::MARKET marketWithout) {
    if (QorPaymentSettings::Market() == marketWithout || QorBuildSettings::IsService()) return "";
    return "." + Text::ToLower(QorBuildSettings::REFINED_DEPLOY_LEVEL());
}

std::string Payment::deployMarketItemId() const {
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
        if (std::ranges::count(products, product) == 0) products.push_back(product);
    }
    return products;
}

Payment::List Payment::GetAvailablePayment(Category shopCategory) {
    const auto amount = [](const Payment& payment) { return Numbers::Add(payment.count, payment.count_bonus); };
    std::map<int, std::shared_ptr<Payment>> slots;
    for (const auto& payment : GetListByShopCategory(shopCategory)) {
        if (!payment->IsOnOffer()) continue;
        auto& kept = slots[payment->order];
        if (!kept || amount(*kept) <= amount(*payment)) kept = payment;
    }
    List payments;
    for (const auto& [slot, payment] : slots) payments.push_back(payment);
    return payments;
}

bool Payment::IsPaymentBonusEventPlaying(Category shopCategory, int eventId) {
    return std::ranges::any_of(GetListByShopCategory(shopCategory), [&](const auto& payment) {
        return payment->event_id == eventId && payment->bonus_type != 0 && payment->IsOnOffer();
    });
}

// Only the products of an event are taken away at their limit; the shop deals with the others.
bool Payment::IsOnOffer() const {
    if (Nonsense()) return false;
    return event_id <= 0 || (CheckEvent(event_id) && (max_pay_count <= 0 || CheckPaymentCount(*this)));
}

bool Payment::CheckEvent(int subeventId) {
    return !PermanentEventExtension::GetEnableListBySubEventId(Statics::Instance().permanent_event, subeventId).empty();
}

bool Payment::CheckPaymentCount(const Payment& payment) {
    return payment.max_pay_count == 0 ||
           GetPaymentCountSince(payment.id, payment.max_pay_count_updated) < payment.max_pay_count;
}

namespace {

struct DatedPurchase {
    DateTime date;
    int price;
};

const auto& PurchaseRecords() { return ServerModel::Instance().payment_stats_total_set; }

int PriceOf(const ServerDatas::PaymentStatsTotal& record) {
    return Payment::GetPaymentValue(ExtensionMethod::IntValue(record.payment_id));
}

bool IsGift(const ServerDatas::PaymentStatsTotal& record) {
    const auto payment = Payment::GetPaymentById(ExtensionMethod::IntValue(record.payment_id));
    return payment && payment->price <= 0;
}

std::vector<std::string> PurchaseDates(const ServerDatas::PaymentStatsTotal* record) {
    if (!record || ExtensionMethod::IsNullOrEmpty(record->created)) return {};
    return Text::Split(record->created, ',');
}

// Without those whose date can't be read.
std::vector<DatedPurchase> PurchasesSince(DateTime day = {}) {
    std::vector<DatedPurchase> purchases;
    for (const auto& [id, record] : PurchaseRecords())
        for (const std::string& text : PurchaseDates(record.get()))
            if (const auto date = DateTime::Parse(text); date && *date >= day)
                purchases.push_back({*date, PriceOf(*record)});
    return purchases;
}

}  // namespace

int Payment::GetPaymentValue(int paymentId) {
    const auto payment = GetPaymentById(paymentId);
    return payment ? payment->price : 0;
}

int Payment::GetPaymentCount(int paymentId) {
    const auto record = PurchaseRecords().Get(Text::From(paymentId));
    return record ? ExtensionMethod::IntValue(record->cnt) : 0;
}

int Payment::GetPaymentCountSince(int paymentId, std::string_view day) {
    const auto dates = PurchaseDates(PurchaseRecords().Get(Text::From(paymentId)).get());
    if (CountsAllPurchases(day)) return int(dates.size());
    const auto since = DateTime::Parse(day);
    return int(std::ranges::count_if(dates, [&](const std::string& date) { return DateTime::Parse(date) >= since; }));
}

std::optional<std::string> Payment::GetLastPaymentByPaymentId(int paymentId) {
    const auto dates = PurchaseDates(PurchaseRecords().Get(Text::From(paymentId)).get());
    return dates.empty() ? std::nullopt : std::optional(dates.back());
}

int Payment::GetPaymentTotalPriceSince(DateTime day) {
    double total = 0;
    for (const DatedPurchase& purchase : PurchasesSince(day)) total += purchase.price;
    return Numbers::ToInt(total);
}

float Payment::GetPaymentAveragePriceSince(DateTime day) {
    const auto purchases = PurchasesSince(day).size();
    return purchases == 0 ? 0 : float(GetPaymentTotalPriceSince(day)) / float(purchases);
}

int Payment::GetPaymentInDays(int days) {
    const DateTime now = ServerModel::Instance().serverTime();
    return int(std::ranges::count_if(
        PurchasesSince(), [&](const DatedPurchase& purchase) { return (now - purchase.date).Days() <= days; }));
}

int Payment::GetTotalPaymentCount() {
    double total = 0;
    for (const auto& [id, record] : PurchaseRecords())
        if (!IsGift(*record)) total += ExtensionMethod::IntValue(record->cnt);
    return Numbers::ToInt(total);
}

int Payment::GetTotalPaymentValue() {
    double total = 0;
    for (const auto& [id, record] : PurchaseRecords())
        total += double(ExtensionMethod::IntValue(record->cnt)) * PriceOf(*record);
    return Numbers::ToInt(total);
}

int Payment::GetBestPaymentValue() {
    int best = 0;
    for (const auto& [id, record] : PurchaseRecords()) best = std::max(best, PriceOf(*record));
    return best;
}

DateTime Payment::GetLastestPaymentTimeFromValueOver(int value) {
    DateTime latest;
    for (const DatedPurchase& purchase : PurchasesSince())
        if (purchase.price >= value) latest = std::max(latest, purchase.date);
    return latest;
}

int Payment::GetLastPaymentPrice() {
    DatedPurchase last{};
    for (const DatedPurchase& purchase : PurchasesSince())
        if (purchase.date >= last.date) last = purchase;
    return last.price;
}

std::string Payment::GetLatestPaymentDate() {
    std::string latest;
    for (const auto& [id, record] : PurchaseRecords())
        if (const auto dates = PurchaseDates(record.get()); !dates.empty()) latest = std::max(latest, dates.back());
    return latest;
}

}  // namespace ServerStatics
