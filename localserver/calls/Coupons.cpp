// Coupons are typed in at the publishing platform, which asks here and tells the player. Each row of
// content/server/coupons.json repeats, and every player can use it once in each of its rounds.

#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Feature.h"
#include "localserver/Inbox.h"
#include "localserver/Schedule.h"
#include "localserver/Tables.h"

namespace Local {

namespace {

// Values of "result".
constexpr int REDEEMED = 200;
constexpr int UNKNOWN_COUPON = 400;
constexpr int USED_COUPON = 502;
constexpr int EXPIRED_COUPON = 503;
constexpr const char* USED_COUPONS = "used_coupon_set";

bool IsRunning(const Json& coupon, DateTime now) {
    return DateTime::Parse(coupon["start_date"].View()) <= now && now <= DateTime::Parse(coupon["end_date"].View());
}

int Redeem(Call& call, const std::string& code) {
    int result = UNKNOWN_COUPON;
    const Json coupons = Schedule::Unfold(call.tables.OwnRows("coupons"), Json::Array(), call.now);
    for (const Json coupon : coupons.Items()) {
        if (coupon["code"].View() != code) continue;
        result = EXPIRED_COUPON;
        if (!IsRunning(coupon, call.now)) continue;

        const std::string round = coupon["id"].AsText();
        if (call.Caller().Record(USED_COUPONS, round)) return USED_COUPON;
        call.Caller().Write(USED_COUPONS, round, Json::Object().Set("time", call.now.ToText()));
        Inbox::Deliver(call, Json::Object().Set("m_type", Inbox::COUPON).Set("item_ids", coupon["item_ids"]));
        return REDEEMED;
    }
    return result;
}

// Never an error: what the code was good for is the answer.
void UseCoupon(Call& call) {
    const std::string typed = Text::ToUpper(Text::Replace(call.OptionalText("coupon_code"), "-", ""));
    call.Answer("coupon_result", Json::Object().Set("result", Redeem(call, typed)));
}

const Feature COUPONS{{
    {"coupon/use", UseCoupon},
}};

}  // namespace

}  // namespace Local
