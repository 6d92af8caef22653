/*
 * Keeps the date of the last free cash and tells whether today's can be taken. OnceADay reads and
 * moves that date through the two functions below, which look up the model's record each time.
 */
#include "data/model/records/shop/CashshopInfo.h"

#include "data/OnceADay.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"

static const ReplyKey CASHSHOP_INFO("cashshop_info", &QorServerModel::cashshop_info);

namespace ServerDatas {

void CashshopInfo::Describe(Fields& field) { FIELDS(field, user_id, free_cash_received_date, created, updated); }

static std::optional<OnceADay::Last> FindFreeCash() {
    const auto& info = ServerModel::Instance().cashshop_info;
    const auto time = info ? DateTime::Parse(info->free_cash_received_date) : std::nullopt;
    // No record, or a date that can't be read, counts as never taken.
    return time ? std::optional(OnceADay::Last{*time}) : std::nullopt;
}

static void SetFreeCashBack(DateTime now) {
    if (const auto& info = ServerModel::Instance().cashshop_info) info->free_cash_received_date = now.ToText();
}

static const OnceADay FREE_CASH("cashshop_info", OnceADay::OfTheServer,
                                OnceADay::Record{FindFreeCash, SetFreeCashBack});

// Without a record the answer is no, although FREE_CASH alone would see nothing taken.
bool CashshopInfo::CanTakeFreeCash() { return ServerModel::Instance().cashshop_info && !FREE_CASH.HasCome(); }

}  // namespace ServerDatas
