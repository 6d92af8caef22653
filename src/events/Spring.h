#pragma once

#include "events/EventBase.h"

// Not built: the live events
namespace EventHelper {

class Spring : public EventBaseSingleton<Spring> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::SPRING_EVENT;
};

}  // namespace EventHelper
