#pragma once

#include "events/EventBase.h"

namespace EventHelper {

// Cleared stages charge the drone that brings a pizza.
class Pizza : public EventBaseSingleton<Pizza> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::PIZZA_DRON;
};

}  // namespace EventHelper
