#pragma once

#include "events/shared/SheetRewardEvent.h"

class PopupTalkBox;

namespace EventHelper {

// Tamsin's homework: the stages that a player clears in a round are counted. PanelLevelUp shows the count before each
// stage and hands over the rewards.
class LevelUp : public EventBaseSingleton<LevelUp, SheetRewardEvent> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::LEVELUP_EVENT;
    static constexpr EventFacts FACTS{.category = E_EventCategory::Unclassified,
                                      .bundle = "levelup",
                                      .onMap = EventFacts::EOnMap::WHILE_IT_RUNS,
                                      .inStage = 1};

    // Players at the beginning and near the end of the stages have none, but whoever has begun a round may finish it.
    Rounds Get(bool isClearTime) const;
    Rounds RoundsForStages(bool isClearTime) const override { return Get(isClearTime); }
    static int FullCount();  // earns the last reward

    void AddPullCalls(Json& calls) override;
    bool WorldMapKickCondition_Intro() const override;
    FlowStatus WorldMapFlowReason() const override;
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;

    void OnRunningOnMap() override { UpdateTaken(); }
    void DressMap(::WorldMapUI& bars, UIBanner& banners) override;  // Tamsin sits on the start button
    bool IsAnnounced() const override;

    void OnStartPopupShown(PopupInGameStart& popup) override;  // LevelUp_Start.cpp

    // Tamsin's help goes by the event that she belongs to.
    bool ActsInStage() const override;
    Owned<InGameEventController> MakeStageController() const override;

    std::optional<ClearReward> UpdateClear(Json& outJson, bool afterUpdated) override;

private:
    const char* REWARD_SHEET_NAME() const override { return "levelup_reward"; }
    std::vector<int> EarnedIn(const Round& round) const override;
    bool IsWithinStages(int clearedNow) const;
    static int LastStage();
    void BeginTalk(PopupTalkBox& talkBox);
    void ShowPresents();
    void OnTalkEnd() { _hasSpoken = true; }

    bool _hasSpoken = false;  // her last line
};

}  // namespace EventHelper
