#include "data/statics/rewards/Valentine.h"

#include "data/statics/TableReader.h"

static const bool readsValentine = TableReader::Add("valentine", &StaticTables::valentine);

namespace ServerStatics {

void Valentine::Describe(Fields& field) {
    field("id", id);
    field("index", index);
    field("race_id", race_id);
    field("price", price);
    field("item_ids", item_ids);
    field("cam_pos", cam_pos);
}

}  // namespace ServerStatics
