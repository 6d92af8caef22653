/*
 * Registers the message and event_msg tables and lists the columns that fill each row type; the
 * rows hold plain data, and end_date stays undecoded text.
 */
#include "data/statics/messages/Message.h"

#include "data/statics/TableReader.h"

static const bool readsMessage = TableReader::Add("message", &StaticTables::message);
static const bool readsEventMsg = TableReader::Add("event_msg", &StaticTables::event_msg);

namespace ServerStatics {

void Message::Describe(Fields& field) { FIELDS(field, id, expiry_date, title, msg, btn, img_link); }

void EventMsg::Describe(Fields& field) {
    FIELDS(field, event_id, expiry_hour, expiry_date, end_date, msg_template, title, msg, btn1, item_ids, agreement,
           icon_img_url);
}

}  // namespace ServerStatics
