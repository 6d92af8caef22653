#include "data/model/records/UserData.h"

#include "data/model/ReplyKey.h"

static const ReplyKey USER_DATA("user_data", &QorServerModel::user_data);

void ServerDatas::UserData::Describe(Fields& field) {
    field("sess_tm", sess_tm);
    field("msg_blocked", msg_blocked);
    field("gift_bogo_cv", gift_bogo_cv);
    field("bogo_cv", bogo_cv);
    field("attend_type", attend_type);
    field("invite_count", invite_count);
    field("push_disabled", push_disabled);
}
