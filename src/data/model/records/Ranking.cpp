/*
 * Describes ranking entries and past season ranks, and finds the final reward that belongs to a
 * rank. Numbers arrive as texts and are converted at each use. GetMyLevel is static and reads the
 * player's own entry from ServerModel, not the object at hand.
 */
#include "data/model/records/Ranking.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"
#include "data/statics/rewards/RankingFinalReward.h"

static const ReplyKey RANKING("ranking", &QorServerModel::ranking);
static const ReplyKey RANKING_LIST("ranking_list", &QorServerModel::ranking_list);
static const ReplyKey SEASON_RANK_SET("season_rank_set", &QorServerModel::season_rank_set);

namespace ServerDatas {

void Ranking::Describe(Fields& field) {
    FIELDS(field, user_id, name, rank, season, point, stage, final_reward, updated);
}

void SeasonRank::Describe(Fields& field) { FIELDS(field, season, rank); }

int Ranking::GetMyLevel() {
    const auto& mine = ServerModel::Instance().ranking;
    // Level 1 stands in while the player has no entry or the entry has no stage.
    return mine && !mine->stage.empty() ? ExtensionMethod::IntValue(mine->stage) : 1;
}

// Sets four fields and leaves the rest, among them updated, which IsValidRanker also needs.
void Ranking::SetRank(std::string inUserId, std::string inName, std::string inRank, std::string inPoint) {
    user_id = std::move(inUserId);
    name = std::move(inName);
    rank = std::move(inRank);
    point = std::move(inPoint);
}

bool Ranking::IsValidRanker() const {
    // All four must be filled before the numbers are looked at.
    for (const std::string* needed : {&user_id, &rank, &updated, &point})
        if (ExtensionMethod::IsNullOrEmpty(*needed)) return false;
    // Negative numbers are refused, but a rank or point of 0 passes.
    return ExtensionMethod::IntValue(rank) >= 0 && ExtensionMethod::IntValue(point) >= 0;
}

std::shared_ptr<ServerStatics::RankingFinalReward> Ranking::GetRankInfo() const {
    return ServerStatics::RankingFinalReward::GetByRank(ExtensionMethod::IntValue(rank));
}

std::shared_ptr<ServerStatics::RankingFinalReward> SeasonRank::GetRankInfo() const {
    return ServerStatics::RankingFinalReward::GetByRank(ExtensionMethod::IntValue(rank));
}

}  // namespace ServerDatas
