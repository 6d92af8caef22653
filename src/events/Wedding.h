#pragma once

#include "events/skins/SkinCollect.h"

// Not built: the live events
namespace EventHelper {

class Wedding : public SkinCollect<Wedding> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::WEDDING;
    static constexpr EventFacts FACTS{E_EventCategory::SkinCollection, "wedding"};
};

}  // namespace EventHelper
