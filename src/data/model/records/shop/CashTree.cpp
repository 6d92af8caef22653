/*
 * Ties the reply key cash_tree to the model and lists the fields of the daily package. GrowthInfo
 * only lists its fields and gets no key here.
 */
#include "data/model/records/shop/CashTree.h"

#include "data/model/ReplyKey.h"

static const ReplyKey CASH_TREE("cash_tree", &QorServerModel::cash_tree);

namespace ServerDatas {

void CashTree::Describe(Fields& field) {
    FIELDS(field, payment_id, first_item_pkg_id, daily_item_pkg_id, day, accu_day, last_recv_date, start_date, end_date,
           is_new);
}

void GrowthInfo::Describe(Fields& field) {
    FIELDS(field, race_id, user_id, created, updated, end_date, seqs, clear_count, reward1, reward2, reward3, reward4);
}

}  // namespace ServerDatas
