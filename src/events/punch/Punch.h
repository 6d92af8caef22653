#pragma once

#include "events/UnbuiltEvent.h"

// Not built: punch
namespace EventHelper {

// Stages won in a row give the punch more power.
class Punch : public UnbuiltEvent<Punch> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::PUNCH;
    static constexpr EventFacts FACTS{E_EventCategory::CommonCompetition,
                                      "punch",
                                      "punch_reward_time",
                                      72,
                                      OverRankPush::Punch_Other,
                                      OverRankPush::Punch_Top};

    // Marks the power of a run of the event as in use by a stage; -1 for no stage.
    ServerDatas::Batch SetPowerDirty(std::function<void(bool)> /*callback*/, int /*subeventId*/, bool /*isBatch*/) {
        return {};
    }

    int GetScoreTable(int /*power*/) const { return 0; }  // for a stage that was cleared with this power
    int clearBeforePower = 0;
};

}  // namespace EventHelper
