#pragma once

#include "events/EventBase.h"
#include "events/PermanentEventExtension.h"

// Not built: the live events
namespace EventHelper {

// Rewards for clearing a number of stages.
class LevelUp : public EventBaseSingleton<LevelUp> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::LEVELUP_EVENT;

    auto Get(bool isClearTime) const { return EventBase::Get(false, isClearTime); }
};

}  // namespace EventHelper
