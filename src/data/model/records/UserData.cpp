/*
 * Ties the reply key user_data to the record of switches and counters and lists its fields, all
 * texts.
 */
#include "data/model/records/UserData.h"

#include "data/model/ReplyKey.h"

static const ReplyKey USER_DATA("user_data", &QorServerModel::user_data);

void ServerDatas::UserData::Describe(Fields& field) {
    FIELDS(field, sess_tm, msg_blocked, gift_bogo_cv, bogo_cv, attend_type, invite_count, push_disabled);
}
