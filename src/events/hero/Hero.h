#pragma once

#include "data/statics/Setting.h"
#include "engine/SingleValue.h"
#include "events/shared/races/GroupRace.h"

namespace EventHelper {

// The race for the most cleared stages. Each stage that is played also charges a gauge. While it is full the champion
// helps in every stage (InGameChampsTobble…), until one is lost or left: then it begins at nothing.
class Hero : public EventBaseSingleton<Hero, GroupRace> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::HERO_EVENT;
    static constexpr EventFacts FACTS{.category = E_EventCategory::CommonCompetition,
                                      .bundle = "hero",
                                      .rewardHours = Setting{"hero_reward_time", 72},
                                      .defaultPush = OverRankPush::Hero_Other,
                                      .topPush = OverRankPush::Hero_Top,
                                      .onMap = EventFacts::EOnMap::UNTIL_ITS_REWARDS_END,
                                      .banner = ServerStatics::EWorldBannerId::BANNER_ID_HERO,
                                      .atOpening = 4,
                                      .inStage = 3};
    static inline SingleValue<bool> IsUsingGauge{false};  // he is out in the present stage

    // The gauge, in a race (its version).
    int DEFAULT_PROGRESS() const override;
    bool IsProgressCounted() const override { return false; }
    int MaxPower() const;
    int GetPower(int version) const { return GetProgressData(version); }
    bool IsGaugeFull() const;  // false while there is no race
    ServerDatas::Batch SetPower(int version, int gauge, bool isBatch) {
        return SetProgressData(version, gauge, isBatch);
    }

    // The points are cleared stages.
    GroupRanking GetSortedUsers() const override;
    int Points() const override;
    int ClaimedRank() const override;
    int RaceOfEntry() const override;
    std::string PrizeOf(int rank) const override;
    const char* RewardReason() const override { return "hero/reward"; }
    ServerDatas::Batch ClaimOfReward(int raceId, int rank) const override;

    // Around a stage (Hero_Stage.cpp)
    void OnStartPopup(PopupInGameStart& popup) override;  // his gauge lies on the start button
    bool HasStartMusic() const override { return IsActive(); }
    bool ActsInStage() const override;
    void OnStageStarted() override;
    Owned<InGameEventController> MakeStageController() const override;
    Routine Co_EnterStage(Ref<InGameInitialMotionHandler> opening) override;
    bool WarnBeforeLeaving(PopupInGameExit& popup) override;

    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;
    std::optional<ClearReward> UpdateClear(Json& outJson, bool afterUpdated) override;
    void UpdateFail(Json& outJson, bool skipFailBonus) override;
    void UpdateExit(Json& outJson) override { UpdateFail(outJson, true); }
    void AddStandingCalls(Json& calls, int raceId) override;
    std::optional<ServerDatas::Batch> ServerBatch_ChangeNickName(int raceId) override;

protected:
    int& FoundRank() const override { return ServerModel::Instance().heroRank; }
    int PrevRank(int race) const override;
    void ShowPopup() const override;
    const char* DirtyFlag() const override { return "hero_dirty"; }
    void AddPendingPoints(Json& calls, int version) override { AddUncounted(calls, version, 0); }

private:
    int UncountedClears(int version) const;
    void AddUncounted(Json& calls, int version, int atLeast);
};

}  // namespace EventHelper
