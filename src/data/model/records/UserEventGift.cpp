/*
 * Ties the reply key user_event_gift_list to the prizes won in events and lists a prize's fields.
 */
#include "data/model/records/UserEventGift.h"

#include "data/model/ReplyKey.h"

static const ReplyKey USER_EVENT_GIFT_LIST("user_event_gift_list", &QorServerModel::user_event_gift_list);

void ServerDatas::UserEventGift::Describe(Fields& field) {
    FIELDS(field, id, user_id, gift_code, campaign, amount, created, updated);
}
