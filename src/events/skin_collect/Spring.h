/*
 * Describes the spring feast to the shared code in SkinCollect, which does the work and asks here
 * for what differs.
 */
#pragma once

#include "events/skin_collect/SkinCollect.h"

namespace EventHelper {

// Blossom days.
class Spring : public EventBaseSingleton<Spring, SkinCollect> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::SPRING_EVENT;
    // The bundle also gives the feast its name, "SPRING", from which text keys and stored flags
    // are made.
    static constexpr EventFacts FACTS{.category = E_EventCategory::SkinCollection,
                                      .bundle = "spring",
                                      .onMap = EventFacts::EOnMap::WHILE_IT_RUNS,
                                      .banner = ServerStatics::EWorldBannerId::BANNER_ID_SPRING,
                                      .stageMusic = "BGM_Spring_Ingame",
                                      .atOpening = 9,
                                      .inStage = 7};

    // Returned by reference, so the Feast must outlive the call.
    const Feast& GetFeast() const override;

private:
    std::string FinalRewardSkinInfo() const override;
};

}  // namespace EventHelper
