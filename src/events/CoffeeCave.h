#pragma once

#include "events/EventBase.h"

// Not built: the live events
namespace EventHelper {

class CoffeeCave : public EventBaseSingleton<CoffeeCave> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::COFFEE_EVENT;
};

}  // namespace EventHelper
