#pragma once

#include "events/EventBase.h"

// Not built: the live events
namespace EventHelper {

class Halloween : public EventBaseSingleton<Halloween> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::HALLOWEEN;
};

}  // namespace EventHelper
