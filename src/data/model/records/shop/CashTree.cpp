#include "data/model/records/shop/CashTree.h"

#include "data/model/ReplyKey.h"

static const ReplyKey CASH_TREE("cash_tree", &QorServerModel::cash_tree);

namespace ServerDatas {

void CashTree::Describe(Fields& field) {
    field("payment_id", payment_id);
    field("first_item_pkg_id", first_item_pkg_id);
    field("daily_item_pkg_id", daily_item_pkg_id);
    field("day", day);
    field("accu_day", accu_day);
    field("last_recv_date", last_recv_date);
    field("start_date", start_date);
    field("end_date", end_date);
    field("is_new", is_new);
}

void GrowthInfo::Describe(Fields& field) {
    field("race_id", race_id);
    field("user_id", user_id);
    field("created", created);
    field("updated", updated);
    field("end_date", end_date);
    field("seqs", seqs);
    field("clear_count", clear_count);
    field("reward1", reward1);
    field("reward2", reward2);
    field("reward3", reward3);
    field("reward4", reward4);
}

}  // namespace ServerDatas
