/*
 * Checks which server stage, version and market family the build reports. The stage, the version
 * and the tester flag are static and shared by all tests in the process, and no fixture resets
 * them. Each test that changes them therefore saves the old values first and puts them back at the
 * end.
 */
#include <gtest/gtest.h>

#include "core/GameConfig.h"
#include "core/platform/QorBuildSettings.h"
#include "core/platform/QorPaymentSettings.h"
#include "device/EMarket.h"

namespace {

using DEPLOY = QorBuildSettings::DEPLOY;

TEST(BuildSettings, OnlyTheStageTesterPlaysOnOtherServers) {
    const DEPLOY before = QorBuildSettings::Deploy();
    // The tester flag is not set yet, so this call must change nothing.
    QorBuildSettings::SetDeployForInGameTester(DEPLOY::SERVICE);
    EXPECT_EQ(QorBuildSettings::Deploy(), before);

    GameConfig::INGAME_TESTER = true;
    struct Case {
        DEPLOY deploy;
        const char *level, *refined;
        bool isDev, isService;
    };
    // DEV_STABLE is the one stage here whose refined name differs: it is shortened to DEV and
    // counts as a development build. STAGE is neither development nor service.
    for (const Case& c : {Case{DEPLOY::DEV_STABLE, "DEV_STABLE", "DEV", true, false},
                          Case{DEPLOY::STAGE, "STAGE", "STAGE", false, false},
                          Case{DEPLOY::SERVICE, "SERVICE", "SERVICE", false, true}}) {
        QorBuildSettings::SetDeployForInGameTester(c.deploy);
        EXPECT_EQ(QorBuildSettings::DEPLOY_LEVEL(), c.level);
        EXPECT_EQ(QorBuildSettings::REFINED_DEPLOY_LEVEL(), c.refined);
        EXPECT_EQ(QorBuildSettings::IsDev(), c.isDev);
        EXPECT_EQ(QorBuildSettings::IsService(), c.isService);
        EXPECT_EQ(QorBuildSettings::IsStage(), c.deploy == DEPLOY::STAGE);
        EXPECT_NE(QorBuildSettings::CLIENT_VERSION(), "");
    }
    // The stage must be put back while the flag is still set; after it is cleared this call would
    // be ignored.
    QorBuildSettings::SetDeployForInGameTester(before);
    GameConfig::INGAME_TESTER = false;
}

TEST(BuildSettings, AnotherVersionHoldsForEveryKindOfBuild) {
    const std::string version = QorBuildSettings::CLIENT_VERSION();
    const int marketVersion = QorBuildSettings::MARKET_VERSION();
    // This is called before the tester flag is set, so unlike the stage, the version can be
    // changed without it.
    QorBuildSettings::ChangeClientVersionAndMarketVersion("2.5.0", 25);
    GameConfig::INGAME_TESTER = true;
    const DEPLOY before = QorBuildSettings::Deploy();
    // The new version must not belong to the current stage alone, so it is read again under three
    // of them.
    for (DEPLOY deploy : {DEPLOY::DEV, DEPLOY::STAGE, DEPLOY::SERVICE}) {
        QorBuildSettings::SetDeployForInGameTester(deploy);
        EXPECT_EQ(QorBuildSettings::CLIENT_VERSION(), "2.5.0");
        EXPECT_EQ(QorBuildSettings::MARKET_VERSION(), 25);
    }
    QorBuildSettings::SetDeployForInGameTester(before);
    GameConfig::INGAME_TESTER = false;
    // This writes the version of the stage at the start to all kinds of builds, as the change
    // above did.
    QorBuildSettings::ChangeClientVersionAndMarketVersion(version, marketVersion);
}

TEST(BuildSettings, MarketsByTheirSystem) {
    struct Case {
        const char* market;
        bool isApple, isAndroid;
    };
    // Being no Apple market does not make a market an Android one: mycard, galaxy and all belong
    // to neither, so callers have to ask both questions.
    for (const Case& c : {Case{"ios", true, false}, Case{"google", false, true}, Case{"onestore", false, true},
                          Case{"mycard", false, false}, Case{"galaxy", false, false}, Case{"all", false, false}}) {
        EXPECT_EQ(EMarket::IsApple(c.market), c.isApple) << c.market;
        EXPECT_EQ(EMarket::IsAndroid(c.market), c.isAndroid) << c.market;
    }
}

}  // namespace
