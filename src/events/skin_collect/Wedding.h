#pragma once

#include "events/skin_collect/SkinCollect.h"

namespace EventHelper {

// The hedgehogs of the mill marry.
class Wedding : public EventBaseSingleton<Wedding, SkinCollect> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::WEDDING;
    static constexpr EventFacts FACTS{E_EventCategory::SkinCollection, "wedding"};

    const Feast& GetFeast() const override;
};

}  // namespace EventHelper
