#pragma once

#include <memory>
#include <string>

class Fields;

namespace ServerStatics {
struct RankingFinalReward;
}

namespace ServerDatas {

// A place in the ranking of the highest stages.
struct Ranking {
    std::string user_id, name, rank, season, point;
    std::string stage;         // the level, a number; "" for whoever never took part
    std::string final_reward;  // below 1 until the season's prize is taken
    std::string updated;

    static int GetMyLevel();  // the one that the player is to play next
    void SetRank(std::string inUserId, std::string inName, std::string inRank, std::string inPoint);
    bool IsValidRanker() const;                                              // complete enough to be listed
    std::shared_ptr<ServerStatics::RankingFinalReward> GetRankInfo() const;  // null only while the table is empty

    void Describe(Fields& field);
};

// The place at which the player has ended a season of that ranking.
struct SeasonRank {
    std::string season, rank;

    std::shared_ptr<ServerStatics::RankingFinalReward> GetRankInfo() const;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
