#pragma once

#include "events/EventBase.h"

// Not built: tube runs
namespace EventHelper {

// The race for the most likes in one tube run.
class EveryoneTube : public EventBaseSingleton<EveryoneTube> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::EVERYONE_TUBE_EVENT;
    int GetRaceID() const { return 0; }

    // Add the calls with which a run ends.
    void UpdateFail(Json& /*calls*/, bool /*skipFailBonus*/) {}
    void UpdateExit(Json& /*calls*/) {}
    int RewardTime() const { return 24; }  // hours after its end
};

}  // namespace EventHelper
