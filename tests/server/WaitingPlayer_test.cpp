#include "server/WaitingPlayer.h"

#include "Screens.h"
#include "engine/Input.h"
#include "locale/ProjectExtensions.h"

namespace {

using ProjectExtensions::Locale;

class WaitingPlayerTest : public WithScreens<Headless> {
protected:
    WaitingPlayerTest() { IndicatorUI::CreateInstance(); }

    // In each frame, as the transport does.
    void Go(int frames) {
        for (int i = 0; i < frames; ++i) Frames(1), player.Update();
    }
    void Touch() {
        Input::Press({10, 10}, Input::MOUSE);
        Go(1);
        Input::Release(Input::MOUSE);
        Go(1);
    }
    std::string Told() {
        Go(1);
        const std::string told = Toast();
        Go(5 * 60);
        return told;
    }

    WaitingPlayer player;
};

TEST_F(WaitingPlayerTest, WhoeverHasReadThatNoAnswerComesWantsNothingUntilTheirNextTouch) {
    EXPECT_FALSE(player.HasGivenUp()) << "nobody has told them";
    const std::pair<const char*, std::function<void()>> touches[] = {
        {"a tap", [&] { Touch(); }},
        {"the back key", [&] { Input::PressKey(EKey::BACK), Go(1); }},
    };
    for (const auto& [name, touch] : touches) {
        touch();
        EXPECT_FALSE(player.HasGivenUp()) << name;
        player.GiveUp();
        EXPECT_TRUE(player.HasGivenUp()) << name << " that has closed the question";
        Go(60);
        EXPECT_TRUE(player.HasGivenUp()) << name;
        touch();
        Go(60);
        EXPECT_FALSE(player.HasGivenUp()) << name;
    }
}

TEST_F(WaitingPlayerTest, TheyReadOfALongWaitOnceForEachTouch) {
    const std::string words = Locale("SERVER_IS_SLOW");
    for (int i = 0; i < 2; ++i) {
        Touch();
        const long touch = player.LastTouch();
        player.NoteWait(touch, 4);
        EXPECT_EQ(Told(), "");
        player.NoteWait(touch, 5);
        EXPECT_EQ(Told(), words);
        player.NoteWait(touch, 9);  // for the next answer, too
        EXPECT_EQ(Told(), "");
    }
    Touch();
    const long first = player.LastTouch();
    Touch();
    player.NoteWait(first, 5);
    EXPECT_EQ(Told(), words);
    player.NoteWait(player.LastTouch(), 5);
    EXPECT_EQ(Told(), "") << "they know it of both";
}

TEST_F(WaitingPlayerTest, WhatFollowsFromAWaitInVainFailsWithItHoweverLongTheChain) {
    EXPECT_FALSE(player.FollowsFromEndedWait());
    Touch();
    player.EndWait();
    EXPECT_TRUE(player.HasGivenUp());
    for (int call = 0; call < 5; ++call) {
        EXPECT_TRUE(player.FollowsFromEndedWait()) << call;
        Go(2);
    }
    Go(1);
    EXPECT_FALSE(player.FollowsFromEndedWait());
    player.EndWait();
    EXPECT_EQ(Told(), Locale("SERVER_IS_SILENT"));
}

TEST_F(WaitingPlayerTest, AnAnswerMayLeadToTheNextCallForSomeFrames) {
    EXPECT_FALSE(player.MayAskForMore());
    player.NoteAnswer();
    Go(2);
    EXPECT_TRUE(player.MayAskForMore());
    Go(1);
    EXPECT_FALSE(player.MayAskForMore());
}

}  // namespace
