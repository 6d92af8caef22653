#include "events/shared/races/RaceBanner.h"

#include "data/statics/events/PermanentEvent.h"

std::string RaceBanner::Comment() const {
    const int rank = Race().Rank();
    return Comments() + std::to_string(rank >= 1 && rank <= 4 ? rank : 5);
}

std::string RaceBanner::CallToCollect() const {
    if (!Race().HasUnclaimedResult()) return {};
    const bool isWinner = Round() && Race().IsStandingKnown(Round()->subevent_id) && Race().HasPrize();
    return isWinner ? "BT_GET_REWARD" : "COMMON_SEASON_CONFIRM";
}
