#pragma once

#include "events/skin_collect/SkinCollect.h"

// Not built: skin_collect
namespace EventHelper {

class Valentine : public SkinCollect<Valentine> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::VALENTINE_EVENT;
    static constexpr EventFacts FACTS{E_EventCategory::SkinCollection, "valentine"};
};

}  // namespace EventHelper
