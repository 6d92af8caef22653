#include "data/model/StoredTimes.h"

#include "data/model/UserFlagExtension.h"
#include "data/model/clocks/RunningClocks.h"
#include "data/model/records/Friend.h"
#include "data/model/records/shop/CashshopInfo.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/world/Mission.h"

namespace {

class AfterAFastClock : public RunningClocks {
protected:
    static constexpr int DAYS_AHEAD = 30;
    static constexpr const char* MISSION = "AREA01_TEAROOM";  // takes five minutes

    // A visit while the clock is ahead, and another after it was set right.
    void Visit(const std::function<void()>& play) {
        Later(TimeSpan::FromDays(DAYS_AHEAD));
        Launch();
        Model().total_mission = Statics::Instance().mission;
        play();
        Upload();
        Kill();
        Later(TimeSpan::FromDays(-DAYS_AHEAD));
    }
};

}  // namespace

TEST_F(AfterAFastClock, WhatTheServerKeepsIsRightAtTheNextStart) {
    Visit([] {
        Offline().GrantAll(1004, "3:20003:1,8:0:9");
        Calls().mission_set({}, MISSION, Json::Object().Set("count", 1), false);
    });
    Launch();
    EXPECT_NEAR(Model().infinityHeartChecker->GetLeftTime().TotalMinutes(), 30, 1);
    const DateTime end = Model().mission_stat_set.Get(MISSION)->complete_tm;
    EXPECT_NEAR((end - Model().serverTime()).TotalMinutes(), 5, 1);

    Offline().GrantAll(1004, "3:20003:1");
    EXPECT_NEAR(Model().infinityHeartChecker->GetLeftTime().TotalMinutes(), 60, 1);
}

// Without a network the game has only what it remembers, and goes by the fast clock until a server answers.
TEST_F(AfterAFastClock, WhatTheGameKeepsCountsAsSetJustNow) {
    const char* flags[] = {UserFlagExtension::FIND_WENDEL_UPDATE_DATE, UserFlagExtension::SNS_SHARING_REWARD_DATE};
    Visit([&] {
        Offline().GrantAll(1004, "3:20003:1,8:0:9");
        Calls().mission_set({}, MISSION, Json::Object().Set("count", 1), false);
        for (const char* flag : flags) Calls().userflag_update({}, flag, Model().localServerTime().ToText(), false);
        const Json shared = Json::Object().Set("date", Model().localServerTime().ToText()).Set("count", 1);
        Calls().userflag_update({}, UserFlagExtension::SNS_SHARING_DATA, shared.WriteCompact(), false);
    });
    Launch(false);
    Model().total_mission = Statics::Instance().mission;
    Model()._stm = DateTime::UtcNow().UnixMilliseconds();
    Model().timeSimulator->Simulate();
    EXPECT_GT(Model().infinityHeartChecker->GetLeftTime().TotalDays(), 29);
    StoredTimes::Correct();
    const std::string now = Model().localServerTime().ToText();
    EXPECT_TRUE(Model().infinityHeartChecker->IsPlaying());
    EXPECT_NEAR((Model().mission_stat_set.Get(MISSION)->complete_tm - Model().serverTime()).TotalMinutes(), 5, 1);
    for (const char* flag : flags) EXPECT_EQ(UserFlagExtension::GetText(flag), now);
    EXPECT_EQ(Json::Parse(UserFlagExtension::GetText(UserFlagExtension::SNS_SHARING_DATA))["date"].AsText(), now);
    EXPECT_TRUE(OfflineValidationDataManager::HasTodaysWendelRewards());
    Pass(24 * 60);
    EXPECT_FALSE(OfflineValidationDataManager::HasTodaysWendelRewards());
}

// A distant server has a clock of its own.
TEST_F(RunningClocks, TimedGoodsLastTheirTimeOnASlowDevice) {
    Launch();
    Model()._stm += 2 * 3'600'000.0;
    Model().timeSimulator->Simulate();
    Offline().GrantAll(1004, "3:20003:1,8:0:9");
    EXPECT_NEAR(Model().infinityHeartChecker->GetLeftTime().TotalMinutes(), 30, 1);
    Calls().mission_set({}, "AREA01_TEAROOM", Json::Object().Set("count", 1), false);
    const DateTime end = Model().mission_stat_set.Get("AREA01_TEAROOM")->complete_tm;
    EXPECT_NEAR((end - Model().serverTime()).TotalMinutes(), 5, 1);
}
