#pragma once

#include "events/UnbuiltEvent.h"

// Not built: the jukebox package
namespace EventHelper {

// The jukebox, which is on offer for a season.
class JukeboxPackage : public UnbuiltEvent<JukeboxPackage> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::MSG_SPECIAL_OFFER;
    static constexpr EventFacts FACTS{E_EventCategory::Offer, "jukebox"};

    auto Get(bool uiOutOrEndTime) const { return EventBase::Get(uiOutOrEndTime, false); }
};

}  // namespace EventHelper
