#pragma once

#include <functional>

#include "events/EventBase.h"
#include "events/PermanentEventExtension.h"

// Not built: the live events
namespace EventHelper {

// The ranking of players who have cleared all stages; each round is a season.
class HighLevel : public EventBaseSingleton<HighLevel> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::HIGH_LEVEL;

    auto Get(bool uiOutOrEndTime) const { return EventBase::Get(uiOutOrEndTime, false); }
    bool WorldMapKickCondition_Intro() const { return false; }
    void ShowVideo(const std::function<void()>& onEnded) { onEnded(); }
    int RewardTime() const { return 72; }  // hours after its end
};

}  // namespace EventHelper
