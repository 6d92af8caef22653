/*
 * Plugs one seasonal event into the shared mission event logic: the base runs the rounds and the
 * points, and asks this singleton for the season's data, its buttons and its invitation.
 */
#pragma once

#include "events/mission_event/MissionEvent.h"

namespace EventHelper {

// Lantern Wood, at night.
class Halloween19 : public EventBaseSingleton<Halloween19, MissionEvent> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::HALLOWEEN_19;
    static constexpr EventFacts FACTS{.category = E_EventCategory::SkinCollection,
                                      .bundle = "halloween_19",
                                      .onMap = EventFacts::EOnMap::WHILE_IT_RUNS,
                                      .banner = ServerStatics::EWorldBannerId::BANNER_ID_HALLOWEEN_19,
                                      .inStage = 14};

    const Season& GetSeason() const override;

private:
    // Runs before the round's info is requested.
    void DressButtons() const override;
    Routine Co_Invite() override;
};

}  // namespace EventHelper
