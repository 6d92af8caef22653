#include "data/statics/events/TaroItem.h"

#include "data/statics/TableReader.h"

static const bool readsTaroItem = TableReader::Add("taro_item", &StaticTables::taro_item);

namespace ServerStatics {

void TaroItem::Describe(Fields& field) {
    field("id", id);
    field("reward_type", reward_type);
    field("card_id", card_id);
    field("item_ids", item_ids);
    field("param", param);
    field("weight", weight);
    field("weight_modifier", weight_modifier);
    field("fortune_message", fortune_message);
}

}  // namespace ServerStatics
