#include <gmock/gmock.h>

#include "FromTitle.h"
#include "account/QorVXP.h"
#include "data/model/ServerModel.h"
#include "engine/Application.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "engine/objects/Scene.h"
#include "engine/platform/ParloSDK.h"
#include "server/Server.h"
#include "tools/PretendSignIn.h"
#include "tools/journey/Sight.h"

// The whole game, by taps alone.
class AnAccount : public FromTitle {
protected:
    static constexpr const char* GEAR = "BTN_setting";

    // Past the opening story and its tutorial.
    void StartOnTheMap(int nextStage) {
        StartGame();
        Server& server = Server::Instance();
        server.stage_info_set({}, nextStage, 1, false, false);
        server.mission_clear({}, "AREA01_INTRO", false, false);
        server.mission_set({}, "AREA01_ABORTWORK_BROKENWOOD", Json::Object().Set("count", 0), false);
        StartGame();
    }

    static void Touch(const std::string& names) {
        if (HasFailure()) return;
        ASSERT_TRUE(WaitUntil([&] { return Sight::Find(Sight::Buttons(), names).has_value(); }, 20))
            << names << " is not in " << Sight::Describe();
        Wait(0.5);
        Tap(Sight::Find(Sight::Buttons(), names).value_or(Vector2()));
        Wait(0.5);
    }

    // With PICTURES=FOLDER in the environment.
    static void Picture(const std::string& name) {
        if (const char* folder = std::getenv("PICTURES")) Screen::SavePicture(folder + ("/" + name + ".png"));
    }

    static void SignInAsRobin() {
        PretendSignIn::Install();
        Touch("_btnGMail");
        Wait(3);
        Picture("chooser");
        for (const char* button : {"Robin", "_btnAgreeAll", "BTN_confirm"}) Touch(button);
    }
};

TEST_F(AnAccount, KeepsUnsentProgressThroughALogoutAndBringsItToAnotherDevice) {
    OpenWindow();
    StartOnTheMap(5);
    const std::string player = QorVXP::SERVER_PID();
    Touch(GEAR);
    SignInAsRobin();
    Picture("linked");

    Server::Instance().stage_info_set({}, 7, 1, false, false);
    Order("offline/validate/log", {Fault::STATUS, 503});
    for (const char* button : {"BTN_Logout", "BTN_yes", "BTN_close"}) Touch(button);  // declines the retry
    ASSERT_TRUE(Reaches("Intro")) << Sight::Describe();
    EXPECT_NE(QorVXP::SERVER_PID(), player);

    Files::UseSaveFolder(Files::TemporaryFolder() + "/other_device");
    StartOnTheMap(4);
    Touch(GEAR);
    SignInAsRobin();
    Touch("BTN_yes BTN_confirm");  // moves the player to this device
    ASSERT_TRUE(Reaches("WorldMap")) << Sight::Describe();
    EXPECT_EQ(QorVXP::SERVER_PID(), player);
    EXPECT_EQ(ServerModel::Instance().currentStage(), 7);

    for (const char* button : {GEAR, "BTN_Unregister", "BTN_yes", "BTN_yes"}) Touch(button);
    EXPECT_TRUE(WaitUntil(Application::IsQuitting, 5));
    EXPECT_EQ(LastArguments("register/un").Get("platform_id"), player);
    EXPECT_TRUE(ParloSDK::LastParameters(ParloSDK::ParloAPI::UNREGISTER));
    EXPECT_EQ(QorVXP::SERVER_PID(), "");
}
