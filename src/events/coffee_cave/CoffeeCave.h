#pragma once

#include "data/statics/Setting.h"
#include "data/statics/events/CoffeeCave.h"
#include "events/shared/races/GroupRace.h"

namespace ServerDatas {
struct CoffeeInfo;
}

namespace EventHelper {

// Stages bring beans, also lost ones. In Quenby's cellar a bean and a clean cup make a coffee, which counts in the
// race; good ones lead to a game of pouring milk that brings more. Ten used cups take two hours to wash. In the hot
// time, an event of its own, all coffees are strong ones.
class CoffeeCave : public EventBaseSingleton<CoffeeCave, GroupRace> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::COFFEE_EVENT;
    static constexpr EventFacts FACTS{.category = E_EventCategory::CommonCompetition,
                                      .bundle = "coffee",
                                      .rewardHours = Setting{"coffee_reward_time", 72},
                                      .defaultPush = OverRankPush::Coffee_Other,
                                      .topPush = OverRankPush::Coffee_Top,
                                      .onMap = EventFacts::EOnMap::UNTIL_ITS_REWARDS_END,
                                      .banner = ServerStatics::EWorldBannerId::BANNER_ID_COFFEECAVE,
                                      .inStage = 9};

    void Reset() override {
        GroupRace::Reset();
        _foundRank = _askedRace = 0;
    }

    // Beans
    enum class E_REWARD_TYPE { normal_clear, hard_clear, daily_attend, stage_fail };
    static int GetRewardBeanCount(E_REWARD_TYPE type);
    static int GetClearBeanCount();  // for the stage at hand
    bool HasBanner() const override;
    void OnRunningOnMap() override;

    // The player's cellar, as the server last told it
    static constexpr int ALL_CUPS = 10;
    static std::shared_ptr<ServerDatas::CoffeeInfo> EntryIn(int raceId);  // null before they have joined
    static int Beans(int raceId);
    static int CleanCups(int raceId);
    static TimeSpan TimeToWash(int raceId);                                             // until the cups are clean
    static std::shared_ptr<ServerStatics::CoffeeCave> CoffeeOf(const std::string& id);  // null for an unknown one

    // The standing
    int GetRaceID() const;  // 0 without a race
    GroupRanking GetSortedUsers() const override;
    int Points() const override;
    int ClaimedRank() const override;
    int RaceOfEntry() const override;
    std::string PrizeOf(int rank) const override;
    const char* RewardReason() const override { return "coffeecave"; }
    std::string PrizeDue(int) const override { return {}; }  // the server always lists it
    ServerDatas::Batch ClaimOfReward(int raceId, int rank) const override;

    // The hot time that runs, or else the next one that the schedule has; null for none
    std::shared_ptr<ServerStatics::PermanentEvent> GetHotTimeEvent() const;
    bool IsHotTimeEvent() const;  // it runs

    // Sends calls from the cellar as one request. What still waits for the server goes first: a new coffee would end
    // the last pouring.
    void Send(int raceId, const std::function<void(Json& calls)>& addCalls, std::function<void(bool)> answered);
    void AddPoured(int raceId, int points, std::function<void(bool)> answered);  // false: they arrive later

    bool WorldMapKickCondition_Intro() const override;
    bool WorldMapKickCondition_RankUpOrEtc() const override { return false; }
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;
    Routine Co_ClickBanner(int raceId) override;

    std::optional<ClearReward> UpdateClear(Json& outJson, bool afterUpdated) override;
    void UpdateFail(Json& outJson, bool skipFailBonus) override;
    void AddStandingCalls(Json& calls, int raceId) override;
    std::optional<ServerDatas::Batch> ServerBatch_ChangeNickName(int raceId) override;

protected:
    int& FoundRank() const override { return _foundRank; }
    int PrevRank(int race) const override;
    void ShowPopup() const override;
    // Beans wait as the event's progress, poured points as its backup.
    void AddPendingPoints(Json& calls, int version) override;

private:
    void AddBeans(Json& calls, int version, int beans);

    mutable int _foundRank = 0;
    int _askedRace = 0;  // the server was asked about the player's part in it
};

}  // namespace EventHelper
