/*
 * Ties the reply key offline_history to the model and lists its two text fields.
 */
#include "data/model/records/service/OfflineHistory.h"

#include "data/model/ReplyKey.h"

static const ReplyKey OFFLINE_HISTORY("offline_history", &QorServerModel::offline_history);

namespace ServerDatas {

void OfflineHistory::Describe(Fields& field) { FIELDS(field, timestamp, status); }

}  // namespace ServerDatas
