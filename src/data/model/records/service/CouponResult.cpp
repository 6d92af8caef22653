/*
 * Ties the reply key coupon_result to the model and lists the answer's fields, all text.
 */
#include "data/model/records/service/CouponResult.h"

#include "data/model/ReplyKey.h"

static const ReplyKey COUPON_RESULT("coupon_result", &QorServerModel::coupon_result);

namespace ServerDatas {

void CouponResult::Describe(Fields& field) { FIELDS(field, result, msg, reward, count, event_id); }

}  // namespace ServerDatas
