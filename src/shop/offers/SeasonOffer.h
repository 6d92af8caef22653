#pragma once

#include "events/UnbuiltEvent.h"

// Not built: the season offer
namespace EventHelper {

class SeasonOffer : public UnbuiltEvent<SeasonOffer> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::SEASON_OFFER;
    static constexpr EventFacts FACTS{E_EventCategory::SeasonOffer, "season_offer"};

    bool HasAllPurchased() const { return false; }
    bool ForceMoveWorldForFinalReward = false;  // its last reward waits in the world to which the player rides
    void RequestFinalRewardLuaScript(const std::function<void()>& onPlayed) { onPlayed(); }
};

}  // namespace EventHelper
