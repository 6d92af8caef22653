#include "data/statics/tube/TubeReward.h"

#include "data/statics/TableReader.h"

static const bool readsTubeReward = TableReader::Add("tube_reward", &StaticTables::tube_reward);
static const bool readsTubeFinalReward = TableReader::Add("tube_final_reward", &StaticTables::tube_final_reward);

namespace ServerStatics {

void TubeReward::Describe(Fields& field) {
    field("id", id);
    field("item_id", item_id);
    field("day", day);
    field("rate", rate);
    field("items", items);
    field("limit", limit);
    field("limit_group", limit_group);
}

void TubeFinalReward::Describe(Fields& field) {
    field("id", id);
    field("tier", tier);
    field("rank", rank);
    field("item_ids", item_ids);
}

}  // namespace ServerStatics
