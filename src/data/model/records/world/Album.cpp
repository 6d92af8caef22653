/*
 * Describes an album's progress and also reads item_ids into a list of numbers, cached as
 * userItem.
 */
#include "data/model/records/world/Album.h"

#include "data/model/ReplyKey.h"
#include "engine/values/FieldsJson.h"

static const ReplyKey ALBUM_SET("album_set", &QorServerModel::album_set);

namespace ServerDatas {

void Album::Describe(Fields& field) {
    FIELDS(field, id, item_ids, rwd);
    field("userItem", userItem, Fields::ONLY_CACHED);
}

void Album::DecodeFromCustomData(const Json& json) {
    // Without the key, userItem stays as it was.
    if (json.Has("item_ids")) FromJson(json["item_ids"], userItem);
}

}  // namespace ServerDatas
