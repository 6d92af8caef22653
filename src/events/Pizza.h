#pragma once

#include "events/EventBase.h"

// Not built: the live events
namespace EventHelper {

// Cleared stages charge the drone that brings a pizza.
class Pizza : public EventBaseSingleton<Pizza> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::PIZZA_DRON;
    int GetGauge() const { return 0; }

    // Marks the power of a run of the event as in use by a stage; -1 for no stage.
    ServerDatas::Batch SetPowerDirty(std::function<void(bool)> /*callback*/, int /*subeventId*/, bool /*isBatch*/) {
        return {};
    }
};

}  // namespace EventHelper
