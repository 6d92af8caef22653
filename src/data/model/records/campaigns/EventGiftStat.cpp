#include "data/model/records/campaigns/EventGiftStat.h"

#include "data/model/ReplyKey.h"

static const ReplyKey EVENT_GIFT_STAT_SET("event_gift_stat_set", &QorServerModel::event_gift_stat_set);
static const ReplyKey EVENT_GIFT_COUPON_LIST("event_gift_coupon_list", &QorServerModel::event_gift_coupon_list);
static const ReplyKey USER_EVENT_RAFFLE_RESULT("user_event_raffle_result", &QorServerModel::user_event_raffle_result);

namespace ServerDatas {

void EventGiftStat::Describe(Fields& field) {
    field("code", code);
    field("campaign", campaign);
    field("budget", budget);
    field("amount", amount);
    field("user_cnt", user_cnt);
    field("created", created);
}

void EventGiftCoupon::Describe(Fields& field) {
    field("id", id);
    field("status", status);
    field("user_id", user_id);
    field("coupon", coupon);
    field("created", created);
    field("updated", updated);
}

void UserEventRaffleResult::Describe(Fields& field) {
    field("code", code);
    field("item_ids", item_ids);
}

}  // namespace ServerDatas
