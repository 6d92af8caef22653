#pragma once

#include "events/mission_event/MissionEvent.h"

namespace EventHelper {

// Sandbar, a sandbank at low tide.
class Summer19 : public EventBaseSingleton<Summer19, MissionEvent> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::SUMMER_19;
    static constexpr EventFacts FACTS{E_EventCategory::SkinCollection, "summer_19"};

    const Season& GetSeason() const override;

private:
    Routine Co_Invite() override;
};

}  // namespace EventHelper
