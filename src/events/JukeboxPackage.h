#pragma once

#include "events/EventBase.h"
#include "events/PermanentEventExtension.h"

// Not built: the live events
namespace EventHelper {

// The jukebox, which is on offer for a season.
class JukeboxPackage : public EventBaseSingleton<JukeboxPackage> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::MSG_SPECIAL_OFFER;

    auto Get(bool uiOutOrEndTime) const { return EventBase::Get(uiOutOrEndTime, false); }
};

}  // namespace EventHelper
