#pragma once

#include "events/skins/SkinCollect.h"

// Not built: the live events
namespace EventHelper {

class Valentine : public SkinCollect<Valentine> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::VALENTINE_EVENT;
    static constexpr EventFacts FACTS{E_EventCategory::SkinCollection, "valentine"};
};

}  // namespace EventHelper
