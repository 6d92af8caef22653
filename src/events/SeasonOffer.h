#pragma once

#include "events/EventBase.h"

// Not built: the live events
namespace EventHelper {

class SeasonOffer : public EventBaseSingleton<SeasonOffer> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::SEASON_OFFER;

    bool HasAllPurchased() const { return false; }
    bool ForceMoveWorldForFinalReward = false;  // its last reward waits in the world to which the player rides
    void RequestFinalRewardLuaScript(const std::function<void()>& onPlayed) { onPlayed(); }
};

}  // namespace EventHelper
