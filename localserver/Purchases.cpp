/*
 * Works out what a payment gives, and how often the caller has had it. Note adds the present time
 * to a list of dates in the caller's record of that payment, and CountSince goes through this
 * list. The limit is thus counted from the dates and not from "cnt".
 */
#include "localserver/Purchases.h"

#include <algorithm>

#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Tables.h"

namespace Local {

std::string Purchases::GoodsOf(const Call& call, const Json& payment) {
    // A count of 100 and a bonus of 20 make one entry of 120 cash.
    std::string goods =
        Text::Format("{0}:0:{1}", Goods::CASH, payment["count"].AsLong() + payment["count_bonus"].AsLong());
    if (payment["item_package_id"].AsInt() == 0) return goods;
    const Json package = call.tables.Row("item_package", "id", payment["item_package_id"].View());
    if (!package) throw Refusal{Refusal::NOT_ALLOWED, "the product names an item package that doesn't exist"};
    // A package without goods is left out, so that the list doesn't end in a comma.
    if (!Goods::Parse(package["item_ids"].View()).empty()) goods += "," + package["item_ids"].AsText();
    return goods;
}

int Purchases::CountSince(Call& call, std::string_view paymentId, DateTime since) {
    const auto dates = Text::Split(call.Caller().Record(COLLECTION, paymentId)["created"].View(), ',');
    // A date that can't be read is an empty optional, which compares as less than any date and so
    // isn't counted. One equal to `since` is.
    return int(std::ranges::count_if(dates, [&](const std::string& date) { return DateTime::Parse(date) >= since; }));
}

int Purchases::CountTowardsLimit(Call& call, const Json& payment) {
    const DateTime since = DateOf(payment["max_pay_count_updated"]);
    return CountSince(call, payment["id"].View(), since);
}

void Purchases::Note(Call& call, const std::string& paymentId) {
    // Must be read before Put, which replaces the whole record. At the first purchase there is
    // none, so the count becomes 1 and the list starts without a comma.
    const Json earlier = call.Caller().Record(COLLECTION, paymentId);
    const std::string dates = (earlier ? earlier["created"].AsText() + "," : "") + call.now.ToText();
    call.Put(COLLECTION, paymentId,
             Json::Object().Set("payment_id", paymentId).Set("cnt", earlier["cnt"].AsInt() + 1).Set("created", dates));
}

}  // namespace Local
