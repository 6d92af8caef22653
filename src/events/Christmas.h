#pragma once

#include "events/skins/SkinCollect.h"

// Not built: the live events
namespace EventHelper {

class Christmas : public SkinCollect<Christmas> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::CHRISTMAS_EVENT;
    static constexpr EventFacts FACTS{E_EventCategory::SkinCollection, "christmas"};
};

}  // namespace EventHelper
