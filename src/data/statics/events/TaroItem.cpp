/*
 * Registers the taro_item table and names its fields; fortune_message stays one text, still to be
 * split at its commas.
 */
#include "data/statics/events/TaroItem.h"

#include "data/statics/TableReader.h"

static const bool readsTaroItem = TableReader::Add("taro_item", &StaticTables::taro_item);

namespace ServerStatics {

void TaroItem::Describe(Fields& field) {
    FIELDS(field, id, reward_type, card_id, item_ids, param, weight, weight_modifier, fortune_message);
}

}  // namespace ServerStatics
