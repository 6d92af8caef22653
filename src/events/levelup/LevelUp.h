#pragma once

#include "events/UnbuiltEvent.h"

// Not built: levelup
namespace EventHelper {

// Rewards for clearing a number of stages.
class LevelUp : public UnbuiltEvent<LevelUp> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::LEVELUP_EVENT;
    static constexpr EventFacts FACTS{E_EventCategory::Unclassified, "levelup"};

    auto Get(bool isClearTime) const { return EventBase::Get(false, isClearTime); }
};

}  // namespace EventHelper
