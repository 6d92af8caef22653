#include "data/statics/rewards/RankingFinalReward.h"

#include "data/statics/TableReader.h"

static const bool readsRankingFinalReward =
    TableReader::Add("ranking_final_reward", &StaticTables::ranking_final_reward);

namespace ServerStatics {

void RankingFinalReward::Describe(Fields& field) {
    field("id", id);
    field("frame_enable_name", frame_enable_name);
    field("frame_disable_name", frame_disable_name);
    field("bg_enable_name", bg_enable_name);
    field("bg_disable_name", bg_disable_name);
    field("spine_skin_id", spine_skin_id);
    field("limit", limit);
    field("item_ids", item_ids);
}

}  // namespace ServerStatics
