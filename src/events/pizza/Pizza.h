#pragma once

#include "events/UnbuiltEvent.h"

// Not built: pizza
namespace EventHelper {

// Cleared stages charge the drone that brings a pizza.
class Pizza : public UnbuiltEvent<Pizza> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::PIZZA_DRON;
    static constexpr EventFacts FACTS{E_EventCategory::CommonCompetition, "pizza"};
    int GetGauge() const { return 0; }

    // Marks the power of a run of the event as in use by a stage; -1 for no stage.
    ServerDatas::Batch SetPowerDirty(std::function<void(bool)> /*callback*/, int /*subeventId*/, bool /*isBatch*/) {
        return {};
    }
};

}  // namespace EventHelper
