/*
 * Ties five reply keys about the player's payments to model members, and gives each record its
 * field list. The records share no code and do no arithmetic: counts, prices and totals stay text
 * until a reader converts them.
 */
#include "data/model/records/shop/PaymentStatsTotal.h"

#include "data/model/ReplyKey.h"

static const ReplyKey PAYMENT_STATS_TOTAL_SET("payment_stats_total_set", &QorServerModel::payment_stats_total_set);
static const ReplyKey PAYMENT_STATS_DAILY("payment_stats_daily", &QorServerModel::payment_stats_daily);
static const ReplyKey PAYMENT_STATS_MONTHLY("payment_stats_monthly", &QorServerModel::payment_stats_monthly);
static const ReplyKey PAYMENT_LOG_WEEK_LIST("payment_log_week_list", &QorServerModel::payment_log_week_list);
static const ReplyKey HIGHER_PRICE_OF_RECENTLY("higher_price_of_recently", &QorServerModel::higher_price_of_recently);

namespace ServerDatas {

void PaymentStatsTotal::Describe(Fields& field) { FIELDS(field, payment_id, cnt, created); }

void PaymentStatsDaily::Describe(Fields& field) { FIELDS(field, cnt, price); }

void PaymentStatsMonthly::Describe(Fields& field) { FIELDS(field, price); }

// The weekly record spells its counter "count", while the total and daily ones use "cnt"; the
// names aren't interchangeable.
void PaymentLogWeek::Describe(Fields& field) { FIELDS(field, payment_id, count, total); }

void HigherPriceOfRecently::Describe(Fields& field) { FIELDS(field, price); }

}  // namespace ServerDatas
