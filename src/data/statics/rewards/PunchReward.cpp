/*
 * Registers punch_reward and maps its rows, passing each column name together with the member that
 * belongs to it.
 */
#include "data/statics/rewards/PunchReward.h"

#include "data/statics/TableReader.h"

static const bool readsPunchReward = TableReader::Add("punch_reward", &StaticTables::punch_reward);

namespace ServerStatics {

void PunchReward::Describe(Fields& field) {
    field("id", id);
    field("rank", rank);
    field("item_ids", item_ids);
}

}  // namespace ServerStatics
