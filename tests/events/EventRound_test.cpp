#include "events/EventRound.h"

#include "data/statics/events/PermanentEvent.h"

GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(EventRound);

TEST_P(EventRound, ClearsCountAndAreRewardedOnce) {
    const LiveEvent& event = GetParam();
    ServeTwoRounds();
    Approach(event.stage);
    CloseAll();
    ASSERT_TRUE(Race().IsActive());
    EXPECT_EQ(Points(), 0);

    Visit(true);
    CloseAll();
    const int first = Points();
    EXPECT_GT(first, 0);

    Device::SetNetworkStatus("NOT_CONNECTED");
    Visit(true);
    ASSERT_TRUE(WaitUntil(IsLive));
    EXPECT_EQ(Points(), first);
    Device::SetNetworkStatus("WIFI");
    ArriveAgain();
    CloseAll();
    EXPECT_GT(Points(), first);

    if (event.play) event.play();
    Frames(40, HOUR);
    ArriveAgain();
    ASSERT_TRUE(Meets(event.popup));
    ClaimReward();
    const int rewarded = Cash();
    ArriveAgain();
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
    EXPECT_EQ(Cash(), rewarded);

    Frames(90, HOUR);
    ArriveAgain();
    CloseAll();
    ASSERT_TRUE(Race().IsActive());
    EXPECT_EQ(Points(), 0);
    EXPECT_EQ(Race().ClaimedRank(), 0);
}

TEST_P(EventRound, WhatIsEarnedInTheLastMinuteIsRewarded) {
    const LiveEvent& event = GetParam();
    ServeTwoRounds();
    Approach(event.stage);
    CloseAll();
    if (event.play) {
        Visit(true);
        CloseAll();
        event.play();
    }
    const auto left = [] { return Race().RunningOrInRewardTime().front()->GetLeftTime(); };
    Later(left() - TimeSpan::FromMinutes(1));
    const int points = Points();
    Visit(true);
    CloseAll();
    EXPECT_GT(left(), TimeSpan());
    EXPECT_GT(Points(), points);

    Later(TimeSpan::FromMinutes(2));
    ArriveAgain();
    ASSERT_TRUE(Meets(event.popup));
    ClaimReward();
}

TEST_P(EventRound, ItsRewardCanBeHadWhileTheNextOneRunsAlready) {
    const LiveEvent& event = GetParam();
    ServeTwoRounds(0);
    Approach(event.stage);
    CloseAll();
    Visit(true);
    CloseAll();
    if (event.play) event.play();
    Later(Race().RunningOrInRewardTime().front()->GetLeftTime() + TimeSpan::FromMinutes(1));

    const int before = Cash();
    Visit(true);  // before the player comes to the map
    ASSERT_TRUE(ClaimsAmongOtherPopups());
    EXPECT_TRUE(WaitUntil([] { return !UnseenRewards::All(1); })) << "the goods are shown at once";
    CloseAll();
    EXPECT_GT(Cash(), before);
    ArriveAgain();
    CloseAll();
    EXPECT_EQ(Race().RoundOnMap(), 8);
    EXPECT_GT(Points(), 0) << "of the stage that came first";
}

TEST_P(EventRound, WithoutANetworkEachStageCountsForItsOwnRound) {
    const LiveEvent& event = GetParam();
    ServeTwoRounds(0);
    Approach(event.stage);
    CloseAll();
    Visit(true);
    CloseAll();
    if (event.play) event.play();
    const int first = Points();
    Later(Race().RunningOrInRewardTime().front()->GetLeftTime() - TimeSpan::FromMinutes(1));
    Device::SetNetworkStatus("NOT_CONNECTED");
    Visit(true);
    Later(TimeSpan::FromMinutes(2));
    CloseAll();
    Visit(true);
    Device::SetNetworkStatus("WIFI");

    ArriveAgain();
    EXPECT_EQ(Race().RoundOnMap(), 7);
    EXPECT_GT(Points(), first);
    ASSERT_TRUE(ClaimsAmongOtherPopups());
    CloseAll();
    ArriveAgain();
    CloseAll();
    EXPECT_EQ(Race().RoundOnMap(), 8);
    EXPECT_GT(Points(), 0);
}
