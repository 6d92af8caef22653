#pragma once

#include "events/EventBase.h"

// Not built: the live events
namespace EventHelper {

class Christmas : public EventBaseSingleton<Christmas> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::CHRISTMAS_EVENT;
};

}  // namespace EventHelper
