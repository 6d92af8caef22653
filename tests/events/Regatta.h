#pragma once

#include "data/statics/events/PermanentEvent.h"
#include "events/EventHelper.h"

// A whole event in small. A letter opens each round, each cleared stage is a flag, and after the round the flags are
// paid for; the server pays through a campaign of each round. It hangs out a banner and a bookmark, warns who leaves a
// stage, and Captain Ferrow helps there once. Its templates are in tests/events/regatta/.
class Regatta : public EventHelper::EventBaseSingleton<Regatta> {
public:
    static constexpr int EVENT_ID = 900;
    static constexpr EventHelper::EventFacts FACTS{.category = E_EventCategory::CommonCompetition,
                                                   .bundle = "regatta",
                                                   .rewardHours = Setting{"regatta_reward_time", 24},
                                                   .onMap = EventHelper::EventFacts::EOnMap::WHILE_IT_RUNS,
                                                   .banner = ServerStatics::EWorldBannerId{900},
                                                   .bookmark = ServerStatics::EBookmarkID{900}};
    static constexpr const char* PRIZE = "1:0:100,3:3001:1,5:0:3";

    static void Enter();  // before the game starts: the line that an event of the game has in EventHelper.cpp
    static void Leave();

    int Flags() const { return GetProgressData(Round()); }

    // At the title and on the map
    void AddPullCalls(Json& calls) override;
    bool WorldMapKickCondition_Intro() const override { return IsActive() && !HasDateData(Round()); }
    bool WorldMapKickCondition_EndReward() const override;
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;

    // In a stage
    bool ActsInStage() const override { return IsActive(); }
    Owned<InGameEventController> MakeStageController() const override;
    std::optional<ClearReward> UpdateClear(Json& calls, bool afterUpdated) override;
    bool WarnBeforeLeaving(PopupInGameExit& popup) override;

private:
    int Round() const { return PreCheckedEvents.front()->subevent_id; }
    Routine Co_Invite();
    Routine Co_Pay();
};
