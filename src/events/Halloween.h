#pragma once

#include "events/skins/SkinCollect.h"

// Not built: the live events
namespace EventHelper {

class Halloween : public SkinCollect<Halloween> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::HALLOWEEN;
    static constexpr EventFacts FACTS{E_EventCategory::SkinCollection, "halloween"};
};

}  // namespace EventHelper
