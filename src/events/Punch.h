#pragma once

#include "events/EventBase.h"

// Not built: the live events
namespace EventHelper {

// Stages won in a row give the punch more power.
class Punch : public EventBaseSingleton<Punch> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::PUNCH;

    // Marks the power of a run of the event as in use by a stage; -1 for no stage.
    ServerDatas::Batch SetPowerDirty(std::function<void(bool)> /*callback*/, int /*subeventId*/, bool /*isBatch*/) {
        return {};
    }

    int GetScoreTable(int /*power*/) const { return 0; }  // for a stage that was cleared with this power
    int clearBeforePower = 0;
};

}  // namespace EventHelper
