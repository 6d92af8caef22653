#pragma once

#include "events/EventBase.h"

// Not built: the live events
namespace EventHelper {

// Cleared stages charge the drone that brings a pizza.
class Pizza : public EventBaseSingleton<Pizza> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::PIZZA_DRON;
};

}  // namespace EventHelper
