/*
 * Describes one event season to the shared MissionEvent base through constants, GetSeason and its
 * own invitation.
 */
#pragma once

#include "events/mission_event/MissionEvent.h"

namespace EventHelper {

// Sandbar, a sandbank at low tide.
class Summer19 : public EventBaseSingleton<Summer19, MissionEvent> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::SUMMER_19;
    static constexpr EventFacts FACTS{.category = E_EventCategory::SkinCollection,
                                      .bundle = "summer_19",
                                      .onMap = EventFacts::EOnMap::WHILE_IT_RUNS,
                                      .banner = ServerStatics::EWorldBannerId::BANNER_ID_SUMMER_19,
                                      .inStage = 12};

    const Season& GetSeason() const override;

private:
    // Sets isInvited after the tutorial but before the popup of worlds opens, and holds
    // quitInitFlow true while that popup is awaited.
    Routine Co_Invite() override;
};

}  // namespace EventHelper
