#include "data/model/records/shop/CashshopInfo.h"

#include "data/Clocks.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"

static const ReplyKey CASHSHOP_INFO("cashshop_info", &QorServerModel::cashshop_info);

namespace ServerDatas {

void CashshopInfo::Describe(Fields& field) { FIELDS(field, user_id, free_cash_received_date, created, updated); }

bool CashshopInfo::CanTakeFreeCash() const {
    const auto taken = ServerTime::Parse(free_cash_received_date);
    return !taken || !taken->IsToday();
}

}  // namespace ServerDatas
