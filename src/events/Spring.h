#pragma once

#include "events/skins/SkinCollect.h"

// Not built: the live events
namespace EventHelper {

class Spring : public SkinCollect<Spring> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::SPRING_EVENT;
    static constexpr EventFacts FACTS{E_EventCategory::SkinCollection, "spring"};
};

}  // namespace EventHelper
