#include "data/statics/messages/PushMsg.h"

#include "data/statics/TableReader.h"

static const bool readsPushMsg = TableReader::Add("push_msg", &StaticTables::push_msg);

namespace ServerStatics {

void PushMsg::Describe(Fields& field) {
    field("id", id);
    field("permanent_id", permanent_id);
    field("type", type);
    field("language", language);
    field("title", title);
    field("message", message);
    field("show_toast", show_toast);
    field("sound_path", sound_path);
    field("image_url", image_url);
    field("icon_name", icon_name);
    field("app_pkg_name", app_pkg_name);
    field("text_color", text_color);
    field("title_color", title_color);
    field("badge", badge);
    field("limit_time", limit_time);
    field("cool_time", cool_time);
}

}  // namespace ServerStatics
