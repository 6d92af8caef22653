#pragma once

#include "events/skin_collect/SkinCollect.h"

// Not built: skin_collect
namespace EventHelper {

class Wedding : public SkinCollect<Wedding> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::WEDDING;
    static constexpr EventFacts FACTS{E_EventCategory::SkinCollection, "wedding"};
};

}  // namespace EventHelper
