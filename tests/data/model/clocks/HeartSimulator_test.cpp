#include "RunningClocks.h"
#include "engine/DrivenDate.h"
#include "events/taro/Taro.h"

class GrowingHearts : public RunningClocks {
protected:
    GrowingHearts() { ServeTable("systems", SettingsWith({{"heart_max", "5"}, {"heart_time", "1800"}})); }
    static int Shown() { return Hearts().heartCountObserable().Value(); }
    static int SecondsToNext() { return Hearts().nextHeartRemainSecondsObserable().Value(); }
    static void Spend(int count) {
        for (int i = 0; i < count; ++i) SpendHeart();
        Wait(1);
    }
};

TEST_F(GrowingHearts, ComeBackUpToTheCapAndReachTheServer) {
    Launch();
    EXPECT_FALSE(Hearts().Start());
    EXPECT_FALSE(Model().timeSimulator->Start());
    Object display;
    std::vector<int> seen;
    Hearts().heartCountObserable().Subscribe(display, [&](int count) { seen.push_back(count); });

    Pass(600);  // time spent with all hearts earns nothing
    EXPECT_EQ(SecondsToNext(), 0);
    Spend(4);
    Pass(10);
    EXPECT_NEAR(SecondsToNext(), 1200, 2);
    EXPECT_NEAR(Hearts().GetRemainTimeUntilMax(), 4 * 1800 - 600, 2);

    Pass(55);  // two hearts, and five minutes for the third
    EXPECT_EQ(Hearts().HeartCount(), 3);
    EXPECT_NEAR(SecondsToNext(), 1500, 2);
    EXPECT_NEAR(Hearts().GetRemainTimeUntilMax(), 1500 + 1800, 2);
    Pull();
    EXPECT_EQ(Hearts().HeartCount(), 3);
    Wait(1);
    EXPECT_NEAR(SecondsToNext(), 1500, 3);

    Pass(1e6);
    EXPECT_EQ(SecondsToNext(), 0);
    EXPECT_EQ(Hearts().GetRemainTimeUntilMax(), 0);
    Pull();
    EXPECT_EQ(Hearts().HeartCount(), 5);
    EXPECT_EQ(seen, (std::vector{5, 1, 3, 5}));
}

TEST_F(GrowingHearts, IgnoreTheClockOfTheDevice) {
    Launch();
    Spend(3);
    const DateTime now = DateTime::UtcNow();
    for (const double days : {2, -2}) {
        DrivenDate::Start(now.AddDays(days));
        const int before = SecondsToNext();
        Wait(3);
        EXPECT_EQ(Hearts().HeartCount(), 2);
        EXPECT_NEAR(SecondsToNext(), before - 3, 1);
    }
}

TEST_F(GrowingHearts, GrowWhileTheGameIsClosed) {
    Launch();
    Spend(5);
    Frames(2);
    for (const auto& [isOnline, hearts] : {std::pair(true, 1), {false, 2}, {true, 3}}) {
        Kill();
        Later(TimeSpan::FromMinutes(31));
        Launch(isOnline);
        EXPECT_EQ(Shown(), hearts - 1) << "today's card may shorten the wait";
        EventHelper::Taro::It().CheckTodayCardID();
        Hearts().SimulateHeart();
        EXPECT_EQ(Shown(), hearts);
        Frames(2);
    }
}

TEST_F(GrowingHearts, ThoseStillFlyingAreNotShownNorLost) {
    Launch();
    Spend(2);
    Hearts().SetFakeValue(1);
    Wait(1);
    EXPECT_EQ(Shown(), 2);
    Pass(31);
    EXPECT_EQ(Hearts().HeartCount(), 4);
    EXPECT_EQ(Shown(), 4);

    Offline().GrantAll(1004, "5:0:3");  // bought
    Pass(600);
    EXPECT_EQ(Shown(), 7);
    EXPECT_EQ(SecondsToNext(), 0);
}

TEST_F(GrowingHearts, WaitForAReplyOnItsWay) {
    Launch();
    Spend(1);
    Upload();
    Pass(29.9);
    Order("userattr", {Fault::HOLD});
    Calls().userAttr({}, false);
    Wait(8);
    EXPECT_EQ(Hearts().HeartCount(), 4);
    Offline().GrantAll(1004, "5:0:5");  // bought meanwhile
    Wait(1);
    EXPECT_EQ(Shown(), 9) << "only growing waits";
    Calls().userAttr_heart_decr({}, 5, false, false);
    Wait(1);
    ReleaseHeld();
    EXPECT_TRUE(WaitUntil([] { return Hearts().HeartCount() == 5; }));
}

TEST_F(GrowingHearts, AChangeInTheFutureIsWaitedFor) {
    Launch();
    Spend(2);
    Upload();
    Model().user_attr->heart_last_changed =
        Text::From(std::int64_t(Model().serverTime().AddHours(1).UnixMilliseconds()));
    Wait(5);
    EXPECT_EQ(Shown(), 3);
    EXPECT_FALSE(Offline().GetOfflineVaildateData());
    Pass(89);
    EXPECT_EQ(Shown(), 3);
    Pass(2);
    EXPECT_EQ(Shown(), 4);
}
