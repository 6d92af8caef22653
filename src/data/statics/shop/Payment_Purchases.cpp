/*
 * Answers questions about past purchases from the payment records in ServerModel. A record belongs
 * to one product and holds a count and a list of dates parted by commas; the price comes from the
 * payment table. Totals over all time use the count, while questions about a period go through
 * PurchasesSince, which turns the dates into single purchases.
 */
#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/shop/PaymentStatsTotal.h"
#include "data/statics/shop/Payment.h"
#include "engine/values/Numbers.h"
#include "engine/values/Text.h"

// What the player has bought so far

namespace ServerStatics {

namespace {

struct DatedPurchase {
    DateTime date;
    int price;
};

const auto& PurchaseRecords() { return ServerModel::Instance().payment_stats_total_set; }

int PriceOf(const ServerDatas::PaymentStatsTotal& record) {
    // The price is the one in the table now, not the one at the time of the purchase.
    return Payment::GetPaymentValue(ExtensionMethod::IntValue(record.payment_id));
}

bool IsGift(const ServerDatas::PaymentStatsTotal& record) {
    const auto payment = Payment::GetPaymentById(ExtensionMethod::IntValue(record.payment_id));
    // A product that has left the table is no gift, so its purchases still count although their
    // price is 0.
    return payment && payment->price <= 0;
}

std::vector<std::string> PurchaseDates(const ServerDatas::PaymentStatsTotal* record) {
    // Takes a null record as one without purchases, which spares the callers a test after a failed
    // lookup.
    if (!record || ExtensionMethod::IsNullOrEmpty(record->created)) return {};
    return Text::Split(record->created, ',');
}

// Without those whose date can't be read.
std::vector<DatedPurchase> PurchasesSince(DateTime day = {}) {
    // One record gives one entry for each readable date, so three dates of a product at 500 become
    // three purchases of 500. The day itself is included.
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
    // The records are keyed by text, so product 42 is found under "42".
    const auto record = PurchaseRecords().Get(Text::From(paymentId));
    return record ? ExtensionMethod::IntValue(record->cnt) : 0;
}

int Payment::GetPaymentCountSince(int paymentId, std::string_view day) {
    const auto dates = PurchaseDates(PurchaseRecords().Get(Text::From(paymentId)).get());
    // Without a day the dates are counted unread, even those that can't be parsed.
    if (CountsAllPurchases(day)) return int(dates.size());
    const auto since = DateTime::Parse(day);
    // Compares optionals, in which an empty one is below every date: a purchase with an unreadable
    // date is left out once day is a date. If day itself can't be read, all purchases count.
    return int(std::ranges::count_if(dates, [&](const std::string& date) { return DateTime::Parse(date) >= since; }));
}

std::optional<std::string> Payment::GetLastPaymentByPaymentId(int paymentId) {
    const auto dates = PurchaseDates(PurchaseRecords().Get(Text::From(paymentId)).get());
    // Takes the last of the list as the latest, so it relies on the server adding new dates at the
    // end.
    return dates.empty() ? std::nullopt : std::optional(dates.back());
}

int Payment::GetPaymentTotalPriceSince(DateTime day) {
    // Summed as a double, since many prices could overflow an int.
    double total = 0;
    for (const DatedPurchase& purchase : PurchasesSince(day)) total += purchase.price;
    return Numbers::ToInt(total);
}

float Payment::GetPaymentAveragePriceSince(DateTime day) {
    const auto purchases = PurchasesSince(day).size();
    // Purchases of 100 and 200 give 150. Gifts with a date count too and lower the average;
    // without purchases the division is avoided.
    return purchases == 0 ? 0 : float(GetPaymentTotalPriceSince(day)) / float(purchases);
}

int Payment::GetPaymentInDays(int days) {
    const DateTime now = ServerModel::Instance().serverTime();
    // With days 3, a purchase made 3 days and 5 hours ago still counts.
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
    // Also the result when there are no records.
    int best = 0;
    for (const auto& [id, record] : PurchaseRecords()) best = std::max(best, PriceOf(*record));
    return best;
}

DateTime Payment::GetLastestPaymentTimeFromValueOver(int value) {
    // Remains the default DateTime when no purchase reaches the value.
    DateTime latest;
    for (const DatedPurchase& purchase : PurchasesSince())
        if (purchase.price >= value) latest = std::max(latest, purchase.date);
    return latest;
}

int Payment::GetLastPaymentPrice() {
    DatedPurchase last{};
    // Of purchases with the same date the one met later is kept. Without any, the price stays 0.
    for (const DatedPurchase& purchase : PurchasesSince())
        if (purchase.date >= last.date) last = purchase;
    return last.price;
}

std::string Payment::GetLatestPaymentDate() {
    std::string latest;
    // The dates are compared as text, which follows time only while they share one format with the
    // year first.
    for (const auto& [id, record] : PurchaseRecords())
        if (const auto dates = PurchaseDates(record.get()); !dates.empty()) latest = std::max(latest, dates.back());
    return latest;
}

}  // namespace ServerStatics
