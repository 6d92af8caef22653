/*
 * Registers the ranking badges and finds the one for a place in a single pass over the table,
 * whatever the order of its limits.
 */
#include "data/statics/rewards/RankingFinalReward.h"

#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"

static const bool readsRankingFinalReward =
    TableReader::Add("ranking_final_reward", &StaticTables::ranking_final_reward);

namespace ServerStatics {

void RankingFinalReward::Describe(Fields& field) {
    FIELDS(field, id, frame_enable_name, frame_disable_name, bg_enable_name, bg_disable_name, spine_skin_id, limit,
           item_ids);
}

std::shared_ptr<RankingFinalReward> RankingFinalReward::GetByRank(int rank) {
    std::shared_ptr<RankingFinalReward> narrowest, widest;
    for (const auto& [id, band] : Statics::Instance().ranking_final_reward) {
        if (!widest || band->limit >= widest->limit) widest = band;
        // With limits 10, 100 and 1000, place 50 takes 100, the smallest limit not below it; place
        // 5000 fits none and falls back to 1000.
        if (band->limit >= rank && (!narrowest || band->limit < narrowest->limit)) narrowest = band;
    }
    return narrowest ? narrowest : widest;
}

}  // namespace ServerStatics
