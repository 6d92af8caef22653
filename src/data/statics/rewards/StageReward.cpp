#include "data/statics/rewards/StageReward.h"

#include "data/statics/TableReader.h"

static const bool readsStageReward = TableReader::Add("stage_reward", &StaticTables::stage_reward);

namespace ServerStatics {

void StageReward::Describe(Fields& field) {
    field("stage_index", stage_index);
    field("item_ids", item_ids);
}

}  // namespace ServerStatics
