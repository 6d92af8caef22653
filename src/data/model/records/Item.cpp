/*
 * Describes the player's items and derives from a reply what the plain fields lack: times as
 * numbers and inf_type from the table of items.
 */
#include "data/model/records/Item.h"

#include "data/model/ReplyKey.h"
#include "data/statics/Item.h"
#include "data/statics/Statics.h"
#include "engine/values/Text.h"

static const ReplyKey ITEM_LIST("item_list", &QorServerModel::item_list);
static const ReplyKey ITEM_SET("item_set", &QorServerModel::item_set);

void ServerDatas::Item::Describe(Fields& field) {
    FIELDS(field, count, item_id, expire_at);
    field("expiredTime", expiredTime, Fields::ONLY_CACHED);
    field("eventExpiredTime", eventExpiredTime, Fields::ONLY_CACHED);
    field("inf_type", inf_type, Fields::ONLY_CACHED);
}

void ServerDatas::Item::DecodeFromCustomData(const Json& json) {
    if (json.Has("expire_at")) expiredTime = json["expire_at"].AsDouble();
    if (json.Has("event_end_at")) eventExpiredTime = json["event_end_at"].AsDouble();
    // item_id must have been read by now, as it is the key to the table. Without a row inf_type
    // stays as it was.
    if (const auto row = Statics::Instance().item.Get(item_id)) inf_type = row->inf_type;
}

void ServerDatas::Item::SetExpireTime(double time) {
    // Text and number hold the same moment and must change together.
    expire_at = Text::From(time);
    expiredTime = time;
}
