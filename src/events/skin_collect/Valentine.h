/*
 * Sets up Valentine as a skin-collecting event with a single instance. It supplies its constants,
 * its Feast and its rows, and leaves the rest to SkinCollect.
 */
#pragma once

#include "events/skin_collect/SkinCollect.h"

namespace EventHelper {

// Pipwick delivers thank-you letters. Each round has rewards of its own.
class Valentine : public EventBaseSingleton<Valentine, SkinCollect> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::VALENTINE_EVENT;
    static constexpr EventFacts FACTS{.category = E_EventCategory::SkinCollection,
                                      .bundle = "valentine",
                                      .onMap = EventFacts::EOnMap::WHILE_IT_RUNS,
                                      .banner = ServerStatics::EWorldBannerId::BANNER_ID_VALENTINE};

    const Feast& GetFeast() const override;

private:
    // Gets the record of the round in question, so the steps can differ from one round to the
    // next.
    std::vector<Step> RowsOf(const ServerStatics::PermanentEvent& e) const override;
    const char* REWARD_SHEET_NAME() const override { return "valentine"; }
};

}  // namespace EventHelper
