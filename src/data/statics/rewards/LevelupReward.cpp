/*
 * Registers levelup_reward and maps each row's id, target stage and item text, without computing
 * anything from them.
 */
#include "data/statics/rewards/LevelupReward.h"

#include "data/statics/TableReader.h"

static const bool readsLevelupReward = TableReader::Add("levelup_reward", &StaticTables::levelup_reward);

namespace ServerStatics {

void LevelupReward::Describe(Fields& field) { FIELDS(field, id, target_stage, item_ids); }

}  // namespace ServerStatics
