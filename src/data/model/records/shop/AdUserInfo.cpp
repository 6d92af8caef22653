/*
 * Keeps the player's views of adverts and finds the advert for a placement. Each record in
 * ad_user_info_set has the id of an AdvertiseReward row as its key, and OnceADay decides by the
 * server's clock whether its last view was today. Both lookups by placement go through
 * WatchedTodayAt, so they agree on the row.
 */
#include "data/model/records/shop/AdUserInfo.h"

#include "core/ExtensionMethod.h"
#include "data/OnceADay.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Statics.h"
#include "data/statics/rewards/AdvertiseReward.h"
#include "data/statics/shop/Payment.h"
#include "engine/values/Text.h"

static const ReplyKey AD_USER_INFO_SET("ad_user_info_set", &QorServerModel::ad_user_info_set);

namespace ServerDatas {

void AdUserInfo::Describe(Fields& field) { FIELDS(field, id, count, date); }

namespace {

// A reply may replace the record at any time.
OnceADay ViewsOf(const std::string& row) {
    // Holds a copy of the key and looks the record up on each call, so it neither keeps an old
    // record alive nor refers to a string that has gone.
    const auto record = [row] { return ServerModel::Instance().ad_user_info_set.Get(row); };
    const auto find = [record]() -> std::optional<OnceADay::Last> {
        const auto views = record();
        if (!views) return std::nullopt;
        return OnceADay::Last{views->LastView().Plain(), ExtensionMethod::IntValue(views->count)};
    };
    // Moves only the date, in the milliseconds that LastView reads; the count stays.
    const auto setBack = [record](DateTime now) {
        if (const auto views = record()) views->date = Text::From(std::int64_t(now.UnixMilliseconds()));
    };
    return {"ad_user_info_set/" + row, OnceADay::OfTheServer, OnceADay::Record{find, setBack}};
}

const OnceADay::Many VIEWS([](const OnceADay::Visitor& visit) {
    // The loop runs over a copy, so a visit that leads to a change in the model's set doesn't
    // disturb it.
    const auto records = ServerModel::Instance().ad_user_info_set;
    for (const auto& [row, views] : records) visit(ViewsOf(row));
});

struct WatchedAdvert {
    std::shared_ptr<AdUserInfo> views;
    std::shared_ptr<ServerStatics::AdvertiseReward> row;
};

WatchedAdvert WatchedTodayAt(int placement) {
    for (const auto& [key, views] : ServerModel::Instance().ad_user_info_set) {
        const auto row = Statics::Instance().advertise_reward.Get(ExtensionMethod::IntValue(key));
        // A record whose row is no longer in the statics is passed over.
        if (row && row->type == placement && ViewsOf(key).HasCome()) return {views, row};
    }
    // Both pointers are null, which the callers take as nothing watched today.
    return {};
}

}  // namespace

std::shared_ptr<AdUserInfo> AdUserInfo::GetHistoryByPlacement(int placement) { return WatchedTodayAt(placement).views; }

std::shared_ptr<ServerStatics::AdvertiseReward> AdUserInfo::GetAdsByPlacement(int placement) {
    // A row already watched today comes before the choice by spending, so a purchase during the
    // day doesn't switch the advert.
    if (const auto row = WatchedTodayAt(placement).row) return row;
    const int spent =
        ServerStatics::Payment::GetPaymentTotalPriceSince(ServerModel::Instance().serverTime().AddDays(-SPENDING_DAYS));
    return RowFilter::First(Statics::Instance().advertise_reward,
                            [&](const auto& row) { return row.type == placement && row.minimum_payment >= spent; });
}

// Asks for the model's record under this id, not for this object's own count, which belongs to the
// day of the last view.
int AdUserInfo::GetTodayAdsViewCount() const { return ViewsOf(id).Count(); }

ServerTime AdUserInfo::LastView() const {
    // Milliseconds since 1970 are above a million million, too many for a 32-bit int, so the text
    // is read as a double.
    return ServerTime(DateTime::FromUnixMilliseconds(ExtensionMethod::DoubleValue(date)));
}

}  // namespace ServerDatas
