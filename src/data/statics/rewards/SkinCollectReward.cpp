/*
 * Registers the table "skin_collect_reward" with TableReader during static initialization and
 * names the fields that make up a step.
 */
#include "data/statics/rewards/SkinCollectReward.h"

#include "data/statics/TableReader.h"

static const bool readsSkinCollectReward = TableReader::Add("skin_collect_reward", &StaticTables::skin_collect_reward);

namespace ServerStatics {

void SkinCollectReward::Describe(Fields& field) { FIELDS(field, id, event_id, index, total_point, item_ids, cam_pos); }

}  // namespace ServerStatics
