#pragma once

#include "data/statics/Setting.h"
#include "events/shared/races/GroupRace.h"

namespace EventHelper {

// Whoever makes the most tacos wins: the special blocks that clear a line. They count when the stage is cleared; a
// stage that is lost or left changes nothing. The town tells of each new race once.
class TacoRacing : public EventBaseSingleton<TacoRacing, GroupRace> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::TACO_RACING;
    static constexpr EventFacts FACTS{.category = E_EventCategory::CommonCompetition,
                                      .bundle = "racing",
                                      .rewardHours = Setting{"taco_racing_reward_time", 72},
                                      .defaultPush = OverRankPush::Taco_Other,
                                      .topPush = OverRankPush::Taco_Top,
                                      .onMap = EventFacts::EOnMap::UNTIL_ITS_REWARDS_END,
                                      .banner = ServerStatics::EWorldBannerId::BANNER_ID_TACO_RACING,
                                      .inStage = 11};

    static bool IsAvailableStage();  // the stage at hand counts for the race

    GroupRanking GetSortedUsers() const override;
    int Points() const override;
    int ClaimedRank() const override;
    int RaceOfEntry() const override;
    std::string PrizeOf(int rank) const override;
    const char* RewardReason() const override { return "taco/reward"; }
    ServerDatas::Batch ClaimOfReward(int raceId, int rank) const override;

    bool WorldMapKickCondition_Intro() const override;
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;
    bool OnTownPopup(const std::type_info& popup, const std::string& picture) override;  // at the taco stand

    std::optional<ClearReward> UpdateClear(Json& outJson, bool afterUpdated) override;
    std::optional<ClearReward> UpdateLastMoves(Json& outJson) override;
    // Around a stage (TacoRacing_Stage.cpp)
    bool ActsInStage() const override { return IsActive() && IsAvailableStage(); }
    Owned<InGameEventController> MakeStageController() const override;
    void OnFailPopup(PopupInGameFail& popup) override;
    bool IsStageAtStake() const override;
    bool WarnAfterLosing(PopupInGameFail& popup) override;

    void AddStandingCalls(Json& calls, int raceId) override;
    std::optional<ServerDatas::Batch> ServerBatch_ChangeNickName(int raceId) override;

protected:
    int& FoundRank() const override { return ServerModel::Instance().tacoRaceRank; }
    int PrevRank(int race) const override;
    void ShowPopup() const override;
    void AddPendingPoints(Json& calls, int version) override;

private:
    struct Stories {
        std::string intro, arrival;  // of a new race, and of each arrival on the map; both or none
    };
    static Stories StoriesOf(const ServerStatics::PermanentEvent& race);
    Routine Co_Introduce(int version, std::string story);
    void AddTacos(Json& calls, int version, int tacos);
    static int TacosOfClear();
    void CountTacos(Json& calls, int race);
    void OpenAtStand();

    int _countedTacos = 0;  // of this stage
};

}  // namespace EventHelper
