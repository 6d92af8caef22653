/*
 * Ties one feast to the shared SkinCollect code: constants that can be read without an object, and
 * two overrides called on the one instance. PopupHalloween reaches that instance through It() and
 * uses it as its Event().
 */
#pragma once

#include "events/skin_collect/SkinCollect.h"

namespace EventHelper {

// Pumpkin eve. There is no last look.
class Halloween : public EventBaseSingleton<Halloween, SkinCollect> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::HALLOWEEN;
    // Designated initialisers must follow the order in which EventFacts declares its members, so a
    // new fact can't be put just anywhere.
    static constexpr EventFacts FACTS{.category = E_EventCategory::SkinCollection,
                                      .bundle = "halloween",
                                      .onMap = EventFacts::EOnMap::WHILE_IT_RUNS,
                                      .banner = ServerStatics::EWorldBannerId::BANNER_ID_HALLOWEEN,
                                      .stageMusic = "BGM_Halloween_Ingame",
                                      .atOpening = 7,
                                      .inStage = 5};

    const Feast& GetFeast() const override;

private:
    void DressButtons() const override;
};

}  // namespace EventHelper
