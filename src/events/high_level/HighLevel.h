#pragma once

#include <functional>

#include "events/UnbuiltEvent.h"

// Not built: high_level
namespace EventHelper {

// The ranking of players who have cleared all stages; each round is a season.
class HighLevel : public UnbuiltEvent<HighLevel> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::HIGH_LEVEL;
    static constexpr EventFacts FACTS{E_EventCategory::Unclassified, "high_level", "high_level_reward_time", 72};

    auto Get(bool uiOutOrEndTime) const { return EventBase::Get(uiOutOrEndTime, false); }
    void ShowVideo(const std::function<void()>& onEnded) { onEnded(); }
};

}  // namespace EventHelper
