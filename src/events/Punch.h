#pragma once

#include "events/EventBase.h"

// Not built: the live events
namespace EventHelper {

// Stages won in a row give the punch more power.
class Punch : public EventBaseSingleton<Punch> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::PUNCH;
};

}  // namespace EventHelper
