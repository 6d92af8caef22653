#pragma once

#include "events/UnbuiltEvent.h"

// Not built: coffee_cave
namespace EventHelper {

// Cleared stages give beans for digging in the cave.
class CoffeeCave : public UnbuiltEvent<CoffeeCave> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::COFFEE_EVENT;
    static constexpr EventFacts FACTS{E_EventCategory::CommonCompetition,
                                      "coffee",
                                      "coffee_reward_time",
                                      72,
                                      OverRankPush::Coffee_Other,
                                      OverRankPush::Coffee_Top};

    int GetClearBeanCount() const { return 0; }
};

}  // namespace EventHelper
