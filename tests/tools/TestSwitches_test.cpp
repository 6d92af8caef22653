/*
 * Checks when the testers' panel is shown and what the test button does to the automatic player.
 * Both depend on global state: the kind of build, the server's settings, the start options and the
 * shared player. The fixture turns the testers' mode on and puts back what it can reach in its
 * destructor; the start option is reset by the test that sets it.
 */
#include "Headless.h"
#include "Setting.h"
#include "app/StartOptions.h"
#include "core/GameConfig.h"
#include "core/platform/QorBuildSettings.h"
#include "data/statics/Statics.h"
#include "engine/templates/Template.h"
#include "tools/AutoPlayManager.h"
#include "tools/InGameTestModeUI.h"
#include "tools/TestManager.h"

class TestSwitches : public Headless {
protected:
    TestSwitches() { GameConfig::INGAME_TESTER = true; }
    ~TestSwitches() override {
        QorBuildSettings::SetDeployForInGameTester(deploy);
        GameConfig::INGAME_TESTER = false;
        Statics::Instance().systems.Clear();
        AutoPlayManager::it().Stop();
    }
    // Initialised before the constructor's body and before any test changes the build, so the
    // destructor can restore it.
    const QorBuildSettings::DEPLOY deploy = QorBuildSettings::Deploy();
};

TEST_F(TestSwitches, ThePanelShowsInTheBuildsThatTheServerNames) {
    // The panel needs no real template, as only its Init and whether it is active are tested.
    AllowMissing("no such file");
    using enum QorBuildSettings::DEPLOY;
    struct Case {
        const char* builds;  // none leaves the setting out
        QorBuildSettings::DEPLOY deploy;
        bool isShown;
    };
    const auto panel = Template::LoadFor<InGameTestModeUI>("no such file")->Instantiate<InGameTestModeUI>();
    // Without a setting only DEV shows the panel. The setting DEV_STABLE shows it in DEV too, but
    // STAGE does not. SERVICE stays without it even when it is named.
    for (const Case& c : {Case{nullptr, DEV, true},
                          {nullptr, DEV_STABLE, false},
                          {"DEV_STABLE", DEV_STABLE, true},
                          {"DEV_STABLE", DEV, true},
                          {"STAGE", DEV, false},
                          {"DEV,SERVICE", SERVICE, false}}) {
        // The setting of the case before would otherwise still hold where builds is null.
        Statics::Instance().systems.Clear();
        if (c.builds) UseSetting("ingame_test_ui_visible", c.builds);
        QorBuildSettings::SetDeployForInGameTester(c.deploy);
        panel->Init();
        EXPECT_EQ(panel->gameObject->IsActiveSelf(), c.isShown)
            << (c.builds ? c.builds : "") << " " << NameOf(c.deploy);
    }

    // The developer's option overrules a setting that names no build, but not in SERVICE.
    UseSetting("ingame_test_ui_visible", "none");
    StartOptions::Given().developer = true;
    for (const auto deploy : {SERVICE, DEV}) {
        QorBuildSettings::SetDeployForInGameTester(deploy);
        panel->Init();
        EXPECT_EQ(panel->gameObject->IsActiveSelf(), deploy == DEV) << "asked for at the start";
    }
    // The options are shared with later tests. The checks above are EXPECTs, so this line is
    // reached even when one fails.
    StartOptions::Given().developer = false;
}

TEST_F(TestSwitches, TheTestButtonPausesTheAutomaticPlayer) {
    AutoPlayManager& player = AutoPlayManager::it();
    // With no player running the button must not leave a pause behind, or the next Play might
    // begin paused. Once it plays, each touch switches between pause and play.
    TestManager::it().OnTestButtonTouched();
    EXPECT_FALSE(player.IsPaused()) << "nobody plays";
    player.Play();
    TestManager::it().OnTestButtonTouched();
    EXPECT_TRUE(player.IsPaused());
    TestManager::it().OnTestButtonTouched();
    EXPECT_FALSE(player.IsPaused());
}
