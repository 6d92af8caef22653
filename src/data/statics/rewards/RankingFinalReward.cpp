#include "data/statics/rewards/RankingFinalReward.h"

#include "data/statics/Statics.h"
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

std::shared_ptr<RankingFinalReward> RankingFinalReward::GetByRank(int rank) {
    std::shared_ptr<RankingFinalReward> narrowest, widest;
    for (const auto& [id, band] : Statics::Instance().ranking_final_reward) {
        if (!widest || band->limit >= widest->limit) widest = band;
        if (band->limit >= rank && (!narrowest || band->limit < narrowest->limit)) narrowest = band;
    }
    return narrowest ? narrowest : widest;
}

}  // namespace ServerStatics
