/*
 * Tests the hero race against a test server, online, offline and with ordered failures. The
 * fixture begins a race, and its tests play stages through Clears, Loses and Leaves, then compare
 * the hero's power and the backup on the device with the points on the server. Arrives stands for
 * coming to the map, where clears kept on the device are handed in.
 */
#include "events/hero/Hero.h"

#include "core/GameConfig.h"
#include "core/WorldFiles.h"
#include "core/routines/Unasked.h"
#include "data/model/records/races/HeroInfo.h"
#include "events/RaceDays.h"
#include "events/hero/PopupHero.h"

namespace {

using EventHelper::Hero;

class HeroRace : public RaceDays {
protected:
    // The member race is bound by its initializer before this body runs, so it can be passed on
    // here.
    HeroRace() { Begin(race, 12); }

    // As the map does it: when a call fails, nobody reads of it, and the next one goes out.
    static Routine Co_ArriveUnasked() {
        // Lives in the coroutine's frame, so it holds until the awaited check has ended.
        const Unasked arrival;
        co_await Hero::It().Co_CheckEvent(Hero::FlowStatus::EssentialCheck, [] { return false; });
    }

    Hero& race = Hero::It();
};

TEST_F(HeroRace, TheChampionStaysUntilAStageIsLost) {
    struct Step {
        const char* way;
        int before, after;
        bool isOut;
    };
    // A clear adds one up to the limit of 5, so 4 becomes 5 and 5 stays. A loss or leaving with
    // the champion out drops 5 to 0; without him, 2 becomes 3 after a loss and stays 2 after
    // leaving. Each row has to hold offline too.
    for (const auto& [way, before, after, isOut] :
         {Step{"clears", 5, 5, true}, Step{"clears", 4, 5, false}, Step{"loses", 5, 0, true},
          Step{"loses", 2, 3, false}, Step{"leaves", 2, 2, false}, Step{"leaves", 5, 0, true}})
        for (const bool isOnline : {true, false}) {
            SetOnline(isOnline);
            race.SetPower(RACE, before, false);
            Hero::IsUsingGauge = isOut;
            if (way == std::string("clears")) Clears();
            else if (way == std::string("loses")) Loses();
            else Leaves();
            EXPECT_EQ(race.GetPower(RACE), after) << way << " with " << before << (isOnline ? "" : ", offline");
        }
    EXPECT_EQ(race.GetPower(RACE + 1), race.MaxPower()) << "a new race begins with him";
}

// One clear reaches the server and three stay in the backup. A failed arrival must keep these
// three, and the next must bring the server to 1 + 3 = 4. The second successful arrival shows that
// they are not sent again, which would give 7.
TEST_F(HeroRace, EveryClearIsCountedOnce) {
    EXPECT_TRUE(Clears());
    EXPECT_EQ(PointsOnServer(), 1);
    SetOnline(false);
    for (int clear = 0; clear < 3; ++clear) Clears();
    EXPECT_EQ(race.GetBackupData(RACE), 3);
    SetOnline(true);

    race.SetPowerDirty(RACE);  // killed in a fifth stage
    for (int request = 0; request < 2; ++request) Order("batch", {Fault::ERROR, 9004});
    Arrives();
    EXPECT_FALSE(SimpleLoading::IsShowing());
    EXPECT_EQ(race.GetBackupData(RACE), 3);
    race.SetPowerDirty(RACE);
    for (int arrival = 0; arrival < 2; ++arrival) {
        Arrives();
        EXPECT_EQ(PointsOnServer(), 4);
        EXPECT_FALSE(race.IsPowerDirty(RACE));
    }
}

TEST_F(HeroRace, ClearsThatNobodyCountedAreMadeUpFor) {
    EXPECT_TRUE(Clears());
    // The start is moved to four stages below the current one, so four clears are due although one
    // was reported. Even a lost stage brings the server to 4, not 5, as the total follows from the
    // stages.
    Model().hero_info->start_stage = std::to_string(Model().currentStage() - 4);
    EXPECT_TRUE(Loses());
    EXPECT_EQ(PointsOnServer(), 4);
}

// The hero race asks for all flags, and removes those that the server doesn't know.
TEST_F(HeroRace, WhatWasJustWonStaysWhileTheServerFailsAtTheOfflineLog) {
    Arrives();
    SetOnline(false);
    // The power goes from 1 to 2 in an offline clear, so only the device knows of it when the log
    // fails with 503. A 1 or a full gauge at the end would mean that the flag was lost.
    race.SetPower(RACE, 1, false);
    Hero::IsUsingGauge = false;
    Clears();
    SetOnline(true);
    Order("offline/validate/log", {Fault::STATUS, 503});
    Finish(Co_ArriveUnasked());
    EXPECT_EQ(race.GetPower(RACE), 2);
    EXPECT_EQ(PointsOnServer(), 1);
}

TEST_F(HeroRace, AfterARideThatWasCutShortTheDeviceKnowsWhoseTownItHas) {
    Model().pulledWorld = GameConfig::world_2;
    Arrives();
    EXPECT_FALSE(GameConfig::HasPulledWorld());
}

TEST_F(HeroRace, AResultWaitsForItsHours) {
    EXPECT_TRUE(Clears());
    PointsOnServer();
    ExpectAResultToWaitForItsHours();
}

TEST_F(HeroRace, ARewardThatWasNotPaidCanBeClaimedAgain) {
    EXPECT_TRUE(Clears());
    Arrives();
    Frames(60, HOUR);
    const auto popup = Open<PopupHero>();
    ExpectARewardAfterFailures(popup, "BTN_go", "hero/reward");
    ComeBackTo(popup);
    // The handle turns false once the popup is gone, so this waits for it to close after the
    // claim.
    EXPECT_TRUE(WaitUntil([&] { return !popup; }));
}

TEST_F(HeroRace, ItsPopupClosesWithoutARace) { ExpectPopupToCloseWithoutARace<PopupHero>({"BTN_close", "BTN_go"}); }

}  // namespace
