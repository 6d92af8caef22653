/*
 * Checks that the deploy level changes only while INGAME_TESTER is set, and that its text, its
 * refined text and the two yes-or-no answers agree for three levels. Level and flag are static, so
 * the test puts both back.
 */
#include <gtest/gtest.h>

#include "app/GameConfig.h"
#include "core/QORCommon.h"
#include "device/QorBuildSettings.h"
#include "device/QorPaymentSettings.h"

namespace {

using DEPLOY = QorBuildSettings::DEPLOY;

TEST(BuildSettings, OnlyTheStageTesterPlaysOnOtherServers) {
    const DEPLOY before = QorBuildSettings::Deploy();
    QorBuildSettings::SetDeployForInGameTester(DEPLOY::SERVICE);
    EXPECT_EQ(QorBuildSettings::Deploy(), before);

    GameConfig::INGAME_TESTER = true;
    // DEV_STABLE is refined to DEV and counts as a developer's level, while STAGE is neither that
    // nor service.
    struct Case { DEPLOY deploy; const char *level, *refined; bool isDev, isService; };
    for (const Case& c : {Case{DEPLOY::DEV_STABLE, "DEV_STABLE", "DEV", true, false},
                          Case{DEPLOY::STAGE, "STAGE", "STAGE", false, false},
                          Case{DEPLOY::SERVICE, "SERVICE", "SERVICE", false, true}}) {
        QorBuildSettings::SetDeployForInGameTester(c.deploy);
        EXPECT_EQ(QorBuildSettings::DEPLOY_LEVEL(), c.level);
        EXPECT_EQ(QorBuildSettings::REFINED_DEPLOY_LEVEL(), c.refined);
        EXPECT_EQ(QorBuildSettings::IsDev(), c.isDev);
        EXPECT_EQ(QorBuildSettings::IsService(), c.isService);
        EXPECT_NE(QorBuildSettings::CLIENT_VERSION(), "");
    }
    // The level is restored before the flag is lowered, since afterwards the call would have no
    // effect.
    QorBuildSettings::SetDeployForInGameTester(before);
    GameConfig::INGAME_TESTER = false;
}

}
