#include "data/model/StoredTimes.h"

#include <set>

#include "data/DailyRecords.h"
#include "data/OnceADay.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/clocks/RunningClocks.h"
#include "data/model/records/Friend.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/world/Mission.h"
#include "storage/ELOCAL_DATA_KEY.h"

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
        SpendHeart();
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
    EXPECT_EQ(Hearts().HeartCount(), 5);
}

TEST_F(RunningClocks, WhatCameOnADayThatLiesAheadHasComeToday) {
    Launch();
    const auto setClock = [](int days) {
        Model()._stm = DateTime::UtcNow().AddDays(days).UnixMilliseconds();
        Model().timeSimulator->Simulate();
    };
    setClock(30);
    ReceiveDailyRecords();
    OnceADay::VisitAll([](const OnceADay& one) {
        if (!one.HasCome()) one.Note();
    });
    const auto areDue = [] {
        std::set<std::string> names;
        OnceADay::VisitAll([&](const OnceADay& one) {
            if (!one.HasCome()) names.insert(one.Key());
        });
        return names;
    };
    setClock(0);
    StoredTimes::Correct();
    using Names = std::set<std::string>;
    EXPECT_EQ(areDue(), (Names{ELOCAL_DATA_KEY::HEART_ADS_CLOSE_COUNT, UserFlagExtension::ROYALE_SOCIAL_COUNT}))
        << "these only tell a day of the year";
    setClock(1);
    Names all;
    OnceADay::VisitAll([&](const OnceADay& one) { all.insert(one.Key()); });
    EXPECT_EQ(areDue(), all);
}

template <class A, class B>
constexpr bool CAN_BE_COMPARED = requires(A a, B b) { a < b; } || requires(A a, B b) { a - b; };
static_assert(CAN_BE_COMPARED<ServerTime, ServerTime>);
static_assert(!CAN_BE_COMPARED<ServerTime, PlayerTime> && !CAN_BE_COMPARED<RoundTime, PlayerTime>);
static_assert(!CAN_BE_COMPARED<ServerTime, DateTime> && !CAN_BE_COMPARED<DateTime, RoundTime>);

// Older games, the server and the player's other devices read the same texts.
TEST_F(RunningClocks, WhatComesOnceADayIsWrittenInItsFormAndCountsUntilMidnight) {
    using enum OnceADay::EForm;
    Launch();
    QorVXP::SetGLOBAL_TIME_OFFSET(9);
    const std::string day = Model().localServerTime().ToText();
    const std::pair<OnceADay::EForm, std::string> forms[] = {
        {DATE, day},
        {COUNTED, R"({"date":")" + day + R"(","count":"2"})"},
        {DAY_OF_YEAR, Text::Format("{0},2", Model().localServerTime().DayOfYear())},
        {NAMED, day.substr(0, 10)},
        {RECEIPT, UserFlagExtension::Receipt(day)},
    };
    for (const auto& [form, written] : forms) {
        const OnceADay one("ONE", OnceADay::OfThePlayer, form);
        Calls().userflag_update({}, "ONE", "", false);
        EXPECT_FALSE(one.HasCome());
        one.Note();
        one.Note();
        EXPECT_EQ(UserFlagExtension::GetText("ONE"), written);
        EXPECT_TRUE(one.HasCome());
    }
    const OnceADay beans("BEANS", OnceADay::OfThePlayer);
    Calls().userflag_update({}, "BEANS", "2031-01-01 10:00:00|3", false);
    beans.Correct();
    EXPECT_EQ(UserFlagExtension::GetText("BEANS"), day + "|3") << "whoever owns it still has to show them";

    const OnceADay gift("ONE", OnceADay::OfThePlayer, RECEIPT);
    Pass(3 * 60 + 1);  // it is midnight in Seoul
    EXPECT_FALSE(gift.HasCome());
    Calls().userflag_update({}, "ONE", day + "_made up", false);
    EXPECT_TRUE(gift.HasCome()) << "whoever has tampered with it gets no more";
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
