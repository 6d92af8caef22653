#include "data/statics/rewards/SkinCollectReward.h"

#include "data/statics/TableReader.h"

static const bool readsSkinCollectReward = TableReader::Add("skin_collect_reward", &StaticTables::skin_collect_reward);

namespace ServerStatics {

void SkinCollectReward::Describe(Fields& field) {
    field("id", id);
    field("event_id", event_id);
    field("index", index);
    field("total_point", total_point);
    field("item_ids", item_ids);
    field("cam_pos", cam_pos);
}

}  // namespace ServerStatics
