/*
 * Ties three reply keys to the state of the campaigns' prizes, the coupons and the last draw, and
 * lists their fields. Budgets, amounts and dates are kept as texts, with no conversion here.
 */
#include "data/model/records/campaigns/EventGiftStat.h"

#include "data/model/ReplyKey.h"

static const ReplyKey EVENT_GIFT_STAT_SET("event_gift_stat_set", &QorServerModel::event_gift_stat_set);
static const ReplyKey EVENT_GIFT_COUPON_LIST("event_gift_coupon_list", &QorServerModel::event_gift_coupon_list);
static const ReplyKey USER_EVENT_RAFFLE_RESULT("user_event_raffle_result", &QorServerModel::user_event_raffle_result);

namespace ServerDatas {

void EventGiftStat::Describe(Fields& field) { FIELDS(field, code, campaign, budget, amount, user_cnt, created); }

void EventGiftCoupon::Describe(Fields& field) { FIELDS(field, id, status, user_id, coupon, created, updated); }

void UserEventRaffleResult::Describe(Fields& field) { FIELDS(field, code, item_ids); }

}  // namespace ServerDatas
