/*
 * Sets up the wedding as a skin-collecting event with a single instance. Unlike Valentine it
 * overrides neither RowsOf nor REWARD_SHEET_NAME, so what SkinCollect provides applies here.
 */
#pragma once

#include "events/skin_collect/SkinCollect.h"

namespace EventHelper {

// The hedgehogs of the mill marry.
class Wedding : public EventBaseSingleton<Wedding, SkinCollect> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::WEDDING;
    static constexpr EventFacts FACTS{.category = E_EventCategory::SkinCollection,
                                      .bundle = "wedding",
                                      .onMap = EventFacts::EOnMap::WHILE_IT_RUNS,
                                      .banner = ServerStatics::EWorldBannerId::BANNER_ID_WEDDING};

    const Feast& GetFeast() const override;
};

}  // namespace EventHelper
