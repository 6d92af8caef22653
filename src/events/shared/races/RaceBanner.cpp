#include "events/shared/races/RaceBanner.h"

std::string RaceBanner::Comment() const {
    const int rank = Race().Rank();
    return Comments() + std::to_string(rank >= 1 && rank <= 4 ? rank : 5);
}

std::string RaceBanner::CallToCollect() const {
    if (!Race().HasUnclaimedResult()) return {};
    return Race().HasPrize() ? "BT_GET_REWARD" : "COMMON_SEASON_CONFIRM";
}
