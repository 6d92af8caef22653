#pragma once

#include "events/EventBase.h"

// Not built: the live events
namespace EventHelper {

class Valentine : public EventBaseSingleton<Valentine> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::VALENTINE_EVENT;
};

}  // namespace EventHelper
