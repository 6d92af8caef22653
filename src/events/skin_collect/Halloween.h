#pragma once

#include "events/skin_collect/SkinCollect.h"

// Not built: skin_collect
namespace EventHelper {

class Halloween : public SkinCollect<Halloween> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::HALLOWEEN;
    static constexpr EventFacts FACTS{E_EventCategory::SkinCollection, "halloween"};
};

}  // namespace EventHelper
