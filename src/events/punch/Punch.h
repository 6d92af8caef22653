#pragma once

#include "data/statics/Setting.h"
#include "events/shared/races/GroupRace.h"

namespace EventHelper {

// Each stage that is cleared hits the kneading machine. The more of them in a row, the harder: the power goes up by one
// with a clear, and down by one with a stage that is lost or left. It also opens the next stage (InGameSmashHand…).
class Punch : public EventBaseSingleton<Punch, GroupRace> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::PUNCH;
    static constexpr EventFacts FACTS{.category = E_EventCategory::CommonCompetition,
                                      .bundle = "punch",
                                      .rewardHours = Setting{"punch_reward_time", 72},
                                      .defaultPush = OverRankPush::Punch_Other,
                                      .topPush = OverRankPush::Punch_Top,
                                      .onMap = EventFacts::EOnMap::UNTIL_ITS_REWARDS_END,
                                      .banner = ServerStatics::EWorldBannerId::BANNER_ID_PUNCH,
                                      .friendAtLoss = "tobble",
                                      .atOpening = 2,
                                      .inStage = 10};

    // The power, from 0, in a race (its version).
    static constexpr int MAX_POWER = 3;
    int DEFAULT_PROGRESS() const override;
    bool IsProgressCounted() const override { return false; }
    int GetPower(int version) const;
    int PowerNow() const;  // 0 while there is no race
    ServerDatas::Batch IncreasePower(int version, bool isBatch) { return ChangePower(version, 1, isBatch); }
    ServerDatas::Batch DecreasePower(int version, bool isBatch) { return ChangePower(version, -1, isBatch); }
    int GetScoreTable(int power) const;  // the points of a stage that is cleared with this power

    GroupRanking GetSortedUsers() const override;
    int Points() const override;
    int ClaimedRank() const override;
    int RaceOfEntry() const override;
    std::string PrizeOf(int rank) const override;
    const char* RewardReason() const override { return "punch/reward"; }
    ServerDatas::Batch ClaimOfReward(int raceId, int rank) const override;

    std::optional<ClearReward> UpdateClear(Json& outJson, bool afterUpdated) override;
    void UpdateFail(Json& outJson, bool skipFailBonus) override;
    void UpdateExit(Json& outJson) override { UpdateFail(outJson, false); }
    // Around a stage (Punch_Stage.cpp)
    Ref<PanelBase> MakeSidePanel(PopupInGameStart& popup) override;
    Routine Co_EnterStage(Ref<InGameInitialMotionHandler> opening) override;
    const char* TobbleAtClear() const override;  // with its gloves
    void OnFailPopup(PopupInGameFail& popup) override;
    bool IsStageAtStake() const override;
    bool WarnAfterLosing(PopupInGameFail& popup) override;

    void AddStandingCalls(Json& calls, int raceId) override;
    std::optional<ServerDatas::Batch> ServerBatch_ChangeNickName(int raceId) override;

protected:
    int& FoundRank() const override { return ServerModel::Instance().punchRank; }
    int PrevRank(int race) const override;
    void ShowPopup() const override;
    const char* DirtyFlag() const override { return "punch_dirty"; }
    void AddPendingPoints(Json& calls, int version) override;

private:
    ServerDatas::Batch ChangePower(int version, int by, bool isBatch);
    void AddPoints(Json& calls, int version, int points);
};

}  // namespace EventHelper
