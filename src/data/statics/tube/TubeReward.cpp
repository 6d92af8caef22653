/*
 * Adds two tables of the tube mode, one for what its boxes hold and one for the rewards at the
 * season's end. The row types are unrelated, so each needs its own column list.
 */
#include "data/statics/tube/TubeReward.h"

#include "data/statics/TableReader.h"

static const bool readsTubeReward = TableReader::Add("tube_reward", &StaticTables::tube_reward);
static const bool readsTubeFinalReward = TableReader::Add("tube_final_reward", &StaticTables::tube_final_reward);

namespace ServerStatics {

void TubeReward::Describe(Fields& field) { FIELDS(field, id, item_id, day, rate, items, limit, limit_group); }

void TubeFinalReward::Describe(Fields& field) { FIELDS(field, id, tier, rank, item_ids); }

}  // namespace ServerStatics
