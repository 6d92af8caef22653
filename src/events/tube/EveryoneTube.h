#pragma once

#include "events/UnbuiltEvent.h"

// Not built: tube
namespace EventHelper {

// The race for the most likes in one tube run.
class EveryoneTube : public UnbuiltEvent<EveryoneTube> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::EVERYONE_TUBE_EVENT;
    static constexpr EventFacts FACTS{E_EventCategory::Unclassified, "everyone_tube", "tube_reward_time", 24};
    int GetRaceID() const { return 0; }
};

}  // namespace EventHelper
