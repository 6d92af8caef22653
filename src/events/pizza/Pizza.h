#pragma once

#include <algorithm>
#include <vector>

#include "events/EventBase.h"

namespace EventHelper {

// Quenby's drones bring pizza when a stage opens, and more of them for each stage that was cleared in a row. A stage
// that is lost or left costs all of them.
class Pizza : public EventBaseSingleton<Pizza> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::PIZZA_DRON;
    static constexpr EventFacts FACTS{.category = E_EventCategory::CommonCompetition,
                                      .bundle = "pizza",
                                      .bookmark = ServerStatics::EBookmarkID::PIZZA,
                                      .atOpening = 3,
                                      .inStage = 2};

    // The stages in a row; 0 outside a round.
    int GetGauge() const;
    bool IsDroneAtStake() const { return GetGauge() > 0; }  // it is charged, and lost with the stage

    // What the drones carry, by the gauge. From the last entry on it stays the same.
    struct Load {
        int pizzas = 0, propellers = 0;
    };
    static std::vector<Load> Loads();
    static int LevelOf(int gauge);  // its place among them, from 0
    int GetLevel() const { return LevelOf(GetGauge()); }
    Load GetLoad() const { return Loads()[size_t(GetLevel())]; }
    static Ref<Sprite> DronePicture(int level);

    // The mark of the round in whose stage the player is; -1 for none. It stays when the game ends there.
    bool IsPowerDirty(int round) const;
    void SetPowerDirty(int round);

    // Around a stage (Pizza_Stage.cpp)
    Routine Co_ExplainAtStart(Ref<PopupInGameStart> popup) override;
    void AddStartCalls(Json& calls) override;
    void AddToStageRecord(Json& events) const override;
    bool ActsInStage() const override;
    void OnStagePlayable(Json& calls) override;
    Routine Co_EnterStage(Ref<InGameInitialMotionHandler> opening) override;
    bool WarnBeforeLeaving(PopupInGameExit& popup) override;
    bool WarnAfterLosing(PopupInGameFail& popup) override;

    std::optional<ClearReward> UpdateClear(Json& outJson, bool afterUpdated) override;
    void UpdateFail(Json& outJson, bool skipFailBonus) override;
    void UpdateExit(Json& outJson) override { UpdateFail(outJson, true); }
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;

private:
    int StepInStatistics() const { return std::min(GetGauge(), 4) + 1; }
};

}  // namespace EventHelper
