#include "data/statics/messages/Message.h"

#include "data/statics/TableReader.h"

static const bool readsMessage = TableReader::Add("message", &StaticTables::message);
static const bool readsEventMsg = TableReader::Add("event_msg", &StaticTables::event_msg);

namespace ServerStatics {

void Message::Describe(Fields& field) {
    field("id", id);
    field("expiry_date", expiry_date);
    field("title", title);
    field("msg", msg);
    field("btn", btn);
    field("img_link", img_link);
}

void EventMsg::Describe(Fields& field) {
    field("event_id", event_id);
    field("expiry_hour", expiry_hour);
    field("expiry_date", expiry_date);
    field("end_date", end_date);
    field("msg_template", msg_template);
    field("title", title);
    field("msg", msg);
    field("btn1", btn1);
    field("item_ids", item_ids);
    field("agreement", agreement);
    field("icon_img_url", icon_img_url);
}

}  // namespace ServerStatics
