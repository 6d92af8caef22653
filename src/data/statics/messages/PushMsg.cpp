/*
 * Registers the push_msg table and maps its columns to plain row fields; limit_time stays text
 * here, with no parsing of its hours.
 */
#include "data/statics/messages/PushMsg.h"

#include "data/statics/TableReader.h"

static const bool readsPushMsg = TableReader::Add("push_msg", &StaticTables::push_msg);

namespace ServerStatics {

void PushMsg::Describe(Fields& field) {
    FIELDS(field, id, permanent_id, type, language, title, message, show_toast, sound_path, image_url, icon_name,
           app_pkg_name, text_color, title_color, badge, limit_time, cool_time);
}

}  // namespace ServerStatics
