#include "data/statics/rewards/LevelupReward.h"

#include "data/statics/TableReader.h"

static const bool readsLevelupReward = TableReader::Add("levelup_reward", &StaticTables::levelup_reward);

namespace ServerStatics {

void LevelupReward::Describe(Fields& field) {
    field("id", id);
    field("target_stage", target_stage);
    field("item_ids", item_ids);
}

}  // namespace ServerStatics
