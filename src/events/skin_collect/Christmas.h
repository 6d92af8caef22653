#pragma once

#include "events/skin_collect/SkinCollect.h"

// Not built: skin_collect
namespace EventHelper {

class Christmas : public SkinCollect<Christmas> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::CHRISTMAS_EVENT;
    static constexpr EventFacts FACTS{E_EventCategory::SkinCollection, "christmas"};
};

}  // namespace EventHelper
