#pragma once

#include "events/EventBase.h"

// Not built: the live events
namespace EventHelper {

class Wedding : public EventBaseSingleton<Wedding> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::WEDDING;
};

}  // namespace EventHelper
