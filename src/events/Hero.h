#pragma once

#include "events/EventBase.h"

// Not built: the live events
namespace EventHelper {

// A champion helps whoever clears stages in a row.
class Hero : public EventBaseSingleton<Hero> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::HERO_EVENT;
};

}  // namespace EventHelper
