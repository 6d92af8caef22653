#pragma once

#include "events/skin_collect/SkinCollect.h"

namespace EventHelper {

// The frost market.
class Christmas : public EventBaseSingleton<Christmas, SkinCollect> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::CHRISTMAS_EVENT;
    static constexpr EventFacts FACTS{.category = E_EventCategory::SkinCollection,
                                      .bundle = "christmas",
                                      .onMap = EventFacts::EOnMap::WHILE_IT_RUNS,
                                      .banner = ServerStatics::EWorldBannerId::BANNER_ID_CHRISTMAS,
                                      .stageMusic = "BGM_Christmas_Ingame",
                                      .atOpening = 8,
                                      .inStage = 6};

    const Feast& GetFeast() const override;

private:
    std::string FinalRewardSkinInfo() const override;
    void DressButtons() const override;
};

}  // namespace EventHelper
