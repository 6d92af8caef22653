#pragma once

#include "events/skin_collect/SkinCollect.h"

// Not built: skin_collect
namespace EventHelper {

class Spring : public SkinCollect<Spring> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::SPRING_EVENT;
    static constexpr EventFacts FACTS{E_EventCategory::SkinCollection, "spring"};
};

}  // namespace EventHelper
