#include "data/statics/rewards/RoyaleReward.h"

#include "data/statics/TableReader.h"

static const bool readsRoyaleReward = TableReader::Add("royale_reward", &StaticTables::royale_reward);

namespace ServerStatics {

void RoyaleReward::Describe(Fields& field) {
    field("id", id);
    field("rank", rank);
    field("reward_type", reward_type);
    field("item_ids", item_ids);
}

}  // namespace ServerStatics
