/*
 * Runs the achievement managers against pretend game services and reads back which stage
 * achievements are unlocked and which score stands on a leaderboard. The fixture signs in and
 * raises the stored sign-in flag; the tests then report stages through a manager and look each id
 * of its own stage table up in the service. The flag and the service's refusal switch are shared
 * state that decides whether a report gets through.
 */
#include "account/GameCenterManager.h"

#include <gmock/gmock.h>

#include "Headless.h"
#include "account/GameCenterMangerAOS.h"
#include "account/GameCenterMangerIOS.h"
#include "account/QorVXP.h"
#include "engine/platform/GameServices.h"

using testing::ElementsAre;
using testing::IsEmpty;

class Achievements : public Headless {
protected:
    using enum QorBuildSettings::DEPLOY;
    using enum QorPaymentSettings::REGION;

    Achievements() {
        GameServices::Pretend({});
        GameServices::SignIn([](bool, const std::string&) {});
        Frames(1);
        // The sign-in callback ignores its result, so the flag has to be raised by hand.
        QorVXP::SetIS_GAMECETER_SIGN_IN(true);
    }

    static std::vector<int> Earned(const GameCenterManager& manager) {
        std::vector<int> stages;
        for (const auto& [stage, id] : manager.AchivementDict)
            if (GameServices::IsUnlocked(id)) stages.push_back(stage);
        return stages;
    }
};

TEST_F(Achievements, WhatCouldNotBeReportedGoesWithTheNextRefresh) {
    GameCenterManager& manager = GameCenterManager::Instance();
    QorVXP::SetIS_GAMECETER_SIGN_IN(false);
    manager.AchievementRefresh(9);
    manager.Level_N_Clear(3);
    QorVXP::SetIS_GAMECETER_SIGN_IN(true);
    GameServices::Refuse(true);
    // The flag is up again, so this report fails at the service itself, unlike the two signed-out
    // ones before it.
    manager.AchievementRefresh(16);
    EXPECT_THAT(Earned(manager), IsEmpty());

    GameServices::Refuse(false);
    manager.AchievementRefresh(23);
    // A refresh takes in the listed stages up to the given one, so 23 also brings the 3, 9 and 16
    // that were lost.
    EXPECT_THAT(Earned(manager), ElementsAre(3, 6, 9, 16, 19, 23));
}

TEST_F(Achievements, AClearedStageIsAScoreAndEarnsOnlyItsOwn) {
    GameCenterMangerAOS android;
    GameCenterMangerIOS ios;
    for (GameCenterManager* manager : std::initializer_list<GameCenterManager*>{&android, &ios}) {
        manager->Level_N_Clear(7);
        // Stage 7 gives a score but no achievement. On the second pass a shared leaderboard would
        // already hold 50 from the first manager.
        EXPECT_EQ(GameServices::BestScore(manager->LeaderboardId), 7);
        manager->Level_N_Clear(50);
        EXPECT_THAT(Earned(*manager), ElementsAre(50));
    }
}

TEST_F(Achievements, EachKindOfBuildHasItsOwnIds) {
    const auto last = [](const GameCenterManager& manager) {
        return manager.LeaderboardId + " " + manager.AchivementDict.Get(1000);
    };
    EXPECT_EQ(last(GameCenterMangerIOS(SERVICE, EU)), "leaderboard_eu_1 achievement_eu_13");
    // The region counts in SERVICE ids only: DEV_STABLE with EU ends in ".dev" and has no "eu".
    EXPECT_EQ(last(GameCenterMangerIOS(STAGE, GLOBAL)), "leaderboard_1.stage achievement_13.stage");
    EXPECT_EQ(last(GameCenterMangerIOS(DEV_STABLE, EU)), "leaderboard_1.dev achievement_13.dev");
    EXPECT_EQ(last(GameCenterMangerAOS(STAGE, EU)), last(GameCenterMangerAOS(DEV, GLOBAL)));
    EXPECT_NE(last(GameCenterMangerAOS(SERVICE, EU)), last(GameCenterMangerAOS(SERVICE, GLOBAL)));
}
