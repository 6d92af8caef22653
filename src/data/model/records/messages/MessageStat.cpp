/*
 * Ties the reply key message_stat to the model and lists the two counts of the inbox.
 */
#include "data/model/records/messages/MessageStat.h"

#include "data/model/ReplyKey.h"

static const ReplyKey MESSAGE_STAT("message_stat", &QorServerModel::message_stat);

namespace ServerDatas {

void MessageStat::Describe(Fields& field) { FIELDS(field, total_cnt, unread_cnt); }

}  // namespace ServerDatas
