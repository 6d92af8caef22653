#pragma once

#include "engine/SingleValue.h"
#include "events/UnbuiltEvent.h"

// Not built: hero
namespace EventHelper {

// A champion helps whoever clears stages in a row.
class Hero : public UnbuiltEvent<Hero> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::HERO_EVENT;
    static constexpr EventFacts FACTS{E_EventCategory::CommonCompetition,
                                      "hero",
                                      "hero_reward_time",
                                      72,
                                      OverRankPush::Hero_Other,
                                      OverRankPush::Hero_Top};
    static inline SingleValue<bool> IsUsingGauge{false};  // he is out in the present stage

    int GetPower(int /*subeventId*/) const { return 0; }
    int MaxPower() const { return 1; }

    // Marks the power of a run of the event as in use by a stage; -1 for no stage.
    ServerDatas::Batch SetPowerDirty(std::function<void(bool)> /*callback*/, int /*subeventId*/, bool /*isBatch*/) {
        return {};
    }
};

}  // namespace EventHelper
