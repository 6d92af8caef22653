/*
 * Registers the table "stage_reward" during static initialization and names its two fields, of
 * which stage_index is the key.
 */
#include "data/statics/rewards/StageReward.h"

#include "data/statics/TableReader.h"

static const bool readsStageReward = TableReader::Add("stage_reward", &StaticTables::stage_reward);

namespace ServerStatics {

void StageReward::Describe(Fields& field) { FIELDS(field, stage_index, item_ids); }

}  // namespace ServerStatics
