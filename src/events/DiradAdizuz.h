#pragma once

#include "events/EventBase.h"

namespace EventHelper {

// The laser royale of the teams.
class DiradAdizuz : public EventBaseSingleton<DiradAdizuz> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::LAZER_ROYALE;
};

}  // namespace EventHelper
