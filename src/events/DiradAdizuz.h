#pragma once

#include "events/EventBase.h"

// Not built: the live events
namespace EventHelper {

// The laser royale of the teams.
class DiradAdizuz : public EventBaseSingleton<DiradAdizuz> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::LAZER_ROYALE;

    static int PersonalMissionGoal();
};

}  // namespace EventHelper
