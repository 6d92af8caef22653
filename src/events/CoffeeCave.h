#pragma once

#include "events/EventBase.h"

// Not built: the live events
namespace EventHelper {

// Cleared stages give beans for digging in the cave.
class CoffeeCave : public EventBaseSingleton<CoffeeCave> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::COFFEE_EVENT;

    int GetClearBeanCount() const { return 0; }
};

}  // namespace EventHelper
