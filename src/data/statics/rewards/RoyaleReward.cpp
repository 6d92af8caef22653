/*
 * Registers the table "royale_reward" with TableReader during static initialization and names the
 * fields that a row has.
 */
#include "data/statics/rewards/RoyaleReward.h"

#include "data/statics/TableReader.h"

static const bool readsRoyaleReward = TableReader::Add("royale_reward", &StaticTables::royale_reward);

namespace ServerStatics {

void RoyaleReward::Describe(Fields& field) { FIELDS(field, id, rank, reward_type, item_ids); }

}  // namespace ServerStatics
