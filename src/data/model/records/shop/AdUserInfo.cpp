#include "data/model/records/shop/AdUserInfo.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Statics.h"
#include "data/statics/rewards/AdvertiseReward.h"
#include "data/statics/shop/Payment.h"

static const ReplyKey AD_USER_INFO_SET("ad_user_info_set", &QorServerModel::ad_user_info_set);

namespace ServerDatas {

void AdUserInfo::Describe(Fields& field) { FIELDS(field, id, count, date); }

namespace {

struct WatchedAdvert {
    std::shared_ptr<AdUserInfo> views;
    std::shared_ptr<ServerStatics::AdvertiseReward> row;
};

WatchedAdvert WatchedTodayAt(int placement) {
    for (const auto& [key, views] : ServerModel::Instance().ad_user_info_set) {
        const auto row = Statics::Instance().advertise_reward.Get(ExtensionMethod::IntValue(key));
        if (row && row->type == placement && views->LastView().IsToday()) return {views, row};
    }
    return {};
}

}  // namespace

std::shared_ptr<AdUserInfo> AdUserInfo::GetHistoryByPlacement(int placement) { return WatchedTodayAt(placement).views; }

std::shared_ptr<ServerStatics::AdvertiseReward> AdUserInfo::GetAdsByPlacement(int placement) {
    if (const auto row = WatchedTodayAt(placement).row) return row;
    const int spent =
        ServerStatics::Payment::GetPaymentTotalPriceSince(ServerModel::Instance().serverTime().AddDays(-SPENDING_DAYS));
    return RowFilter::First(Statics::Instance().advertise_reward,
                            [&](const auto& row) { return row.type == placement && row.minimum_payment >= spent; });
}

int AdUserInfo::GetTodayAdsViewCount() const {
    const auto latest = ServerModel::Instance().ad_user_info_set.Get(id);  // a reply may have replaced this record
    return latest && latest->LastView().IsToday() ? ExtensionMethod::IntValue(latest->count) : 0;
}

ServerTime AdUserInfo::LastView() const {
    return ServerTime(DateTime::FromUnixMilliseconds(ExtensionMethod::DoubleValue(date)));
}

}  // namespace ServerDatas
