#include "data/model/records/UserEventGift.h"

#include "data/model/ReplyKey.h"

static const ReplyKey USER_EVENT_GIFT_LIST("user_event_gift_list", &QorServerModel::user_event_gift_list);

void ServerDatas::UserEventGift::Describe(Fields& field) {
    field("id", id);
    field("user_id", user_id);
    field("gift_code", gift_code);
    field("campaign", campaign);
    field("amount", amount);
    field("created", created);
    field("updated", updated);
}
