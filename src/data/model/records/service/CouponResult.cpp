#include "data/model/records/service/CouponResult.h"

#include "data/model/ReplyKey.h"

static const ReplyKey COUPON_RESULT("coupon_result", &QorServerModel::coupon_result);

namespace ServerDatas {

void CouponResult::Describe(Fields& field) {
    field("result", result);
    field("msg", msg);
    field("reward", reward);
    field("count", count);
    field("event_id", event_id);
}

}  // namespace ServerDatas
