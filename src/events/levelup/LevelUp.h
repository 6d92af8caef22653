#pragma once

#include "events/shared/SheetRewardEvent.h"

namespace EventHelper {

// Tamsin's homework: the stages that a player clears in a round are counted. PanelLevelUp shows the count before each
// stage and hands over the rewards.
class LevelUp : public EventBaseSingleton<LevelUp, SheetRewardEvent> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::LEVELUP_EVENT;
    static constexpr EventFacts FACTS{E_EventCategory::Unclassified, "levelup"};

    // Players at the beginning and near the end of the stages have none, but who has begun a round may finish it.
    Rounds Get(bool isClearTime) const;
    static int FullCount();  // earns the last reward

    bool WorldMapKickCondition_Intro() const override;
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;

    void UpdateClear(Json& outJson, bool afterUpdated) override;

private:
    const char* REWARD_SHEET_NAME() const override { return "levelup_reward"; }
    bool IsWithinStages(int clearedNow) const;
};

}  // namespace EventHelper
