#pragma once

#include "events/EventBase.h"

namespace EventHelper {

class Christmas : public EventBaseSingleton<Christmas> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::CHRISTMAS_EVENT;
};

}  // namespace EventHelper
