#include <gmock/gmock.h>

#include "account/OnOwnMap.h"
#include "account/QorVXP.h"
#include "account/WhoPlays.h"
#include "account/agegate/AgeGateManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserData.h"
#include "engine/Application.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "engine/interface/Label.h"
#include "engine/objects/Scene.h"
#include "engine/platform/GameServices.h"
#include "engine/platform/Notifications.h"
#include "engine/platform/ParloSDK.h"
#include "tools/PretendGameServices.h"
#include "tools/journey/Sight.h"
#include "ui/popup/PopupManager.h"

class AnAccount : public OnOwnMap {
protected:
    static constexpr const char* GEAR = "BTN_setting";

    static void Touch(const std::string& names) {
        if (HasFailure()) return;
        ASSERT_TRUE(WaitUntil([&] { return Sight::Find(Sight::Buttons(), names).has_value(); }, 20))
            << names << " is not in " << Sight::Describe();
        Wait(0.5);
        Tap(Sight::Find(Sight::Buttons(), names).value_or(Vector2()));
        Wait(0.5);
    }

    static void TellBirthday() {
        ASSERT_TRUE(AgeGateManager::Instance().IsShownPopup());
        WriteBirthday();
        Picture("age_gate");
        Touch("IV_BTN_Ok");
    }

    static std::string UserId() { return ServerModel::Instance().user_id(); }

    static void SignInAsRobin(const std::string& account = "btnGMail") {
        Touch(GEAR);
        Touch(account);
        TellBirthday();
        Wait(3);
        Picture("chooser");
        for (const char* button : {"Robin", "btnAgreeAll", "BTN_confirm"}) Touch(button);
    }
};

TEST_F(AnAccount, KeepsUnsentProgressThroughALogoutAndBringsItToAnotherDevice) {
    OpenWindow();
    StartOnTheMap(5);
    const std::string player = QorVXP::SERVER_PID();
    SignInAsRobin();
    Picture("linked");

    Server::Instance().stage_info_set({}, 7, 1, false, false);
    Order("offline/validate/log", {Fault::STATUS, 503});
    for (const char* button : {"BTN_Logout", "BTN_yes", "BTN_close"}) Touch(button);  // declines the retry
    EXPECT_EQ(QorVXP::SERVER_PID(), player);
    for (const char* button : {"BTN_Logout", "BTN_yes"}) Touch(button);
    ASSERT_TRUE(Reaches("Title"));
    Touch("BTN_confirm");  // says where the account can be chosen again
    ASSERT_TRUE(Reaches("Intro")) << Sight::Describe();
    EXPECT_NE(QorVXP::SERVER_PID(), player);

    Files::UseSaveFolder(Files::TemporaryFolder() + "/other_device");
    StartOnTheMap(4);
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

// The answer to their yes is lost, and so is the one to the question whose the account is by now.
TEST_F(AnAccount, ThatMayBeLinkedOrNotIsLeftByWhoSignsOut) {
    OpenWindow();
    StartOnTheMap(5);
    const std::string player = QorVXP::SERVER_PID();
    Touch(GEAR);
    Touch("btnGMail");
    TellBirthday();
    Wait(3);
    Touch("Robin");
    Order("batch", {Fault::LOSE_REPLY});
    for (const char* button : {"btnAgreeAll", "BTN_close"}) Touch(button);  // doesn't try again
    Order("vxp/server/pid", {Fault::STATUS, 503});
    Touch("BTN_confirm");
    ASSERT_TRUE(Reaches("Title")) << Sight::Describe();
    ASSERT_TRUE(Reaches("WorldMap")) << Sight::Describe();
    EXPECT_EQ(WhoPlays::Now().link, WhoPlays::ELink::CHOSEN);

    for (const char* button : {GEAR, "BTN_Logout"}) Touch(button);
    EXPECT_EQ(Sight::TopPopup(), "PopupSimple") << "asks";
    EXPECT_EQ(WhoPlays::Now().link, WhoPlays::ELink::CHOSEN);
    Touch("BTN_yes");
    ASSERT_TRUE(Reaches("Title")) << Sight::Describe();
    ASSERT_TRUE(Reaches("WorldMap")) << Sight::Describe();
    EXPECT_EQ(QorVXP::SERVER_PID(), player);
    EXPECT_EQ(QorVXP::ACCOUNT_TYPE(), QorVXP::AccountType::guest);
}

// What was played last is still to be saved when the device becomes the account's player.
TEST_F(AnAccount, WhoseTownComesHereIsNeverShownTheOneThatWasLeft) {
    OpenWindow();
    StartOnTheMap(5);
    SignInAsRobin();
    const std::string robin = QorVXP::SERVER_PID();

    Files::UseSaveFolder(Files::TemporaryFolder() + "/other_device");
    StartOnTheMap(4);
    Touch(GEAR);
    Touch("btnGMail");
    TellBirthday();
    Wait(3);
    for (const char* button : {"Robin", "btnAgreeAll"}) Touch(button);
    Server::Instance().stage_info_set({}, 6, 1, false, false);
    Touch("BTN_confirm");
    EXPECT_EQ(QorVXP::SERVER_PID(), robin);
    gameServer.reset();
    Launch();
    Wait(40);
    EXPECT_EQ(Scene::Active().Name(), "Title") << "at stage " << ServerModel::Instance().currentStage();
}

// Their friends are reported at each start, which a device that isn't theirs yet can't do.
TEST_F(AnAccount, WithFriendsPlaysOnTwoDevicesInTurns) {
    const std::string phone = Files::SaveFolder(), tablet = Files::TemporaryFolder() + "/tablet";
    const auto takesThePlayerHere = [](const std::string& player) {
        Touch("BTN_confirm");
        ASSERT_TRUE(Reaches("WorldMap")) << Sight::Describe();
        Wait(3);
        EXPECT_EQ(Sight::TopPopup(), "") << Sight::Describe();
        EXPECT_EQ(QorVXP::SERVER_PID(), player);
        EXPECT_EQ(ServerModel::Instance().currentStage(), 5);
        EXPECT_GT(ServerModel::Instance().friend_set.Count(), 0);
        Later(TimeSpan::FromHours(2));
    };
    OpenWindow();
    StartOnTheMap(5);
    const std::string player = QorVXP::SERVER_PID();
    SignInAsRobin("btnFacebook");

    Files::UseSaveFolder(tablet);
    StartOnTheMap(4);
    SignInAsRobin("btnFacebook");
    takesThePlayerHere(player);
    Files::UseSaveFolder(phone);
    Launch();
    PretendSignIn::Install();
    takesThePlayerHere(player);
}

// The server knows a device by its id. The game remembers what it has read from a path, so each start has another one.
TEST_F(AnAccount, OrAGuestGetsInAgainWhenTheDevicesIdIsLost) {
    const auto losesId = [this](const std::optional<std::string>& left) {
        static int starts = 0;
        ServerModel::FinishSaving();
        Engine::Reset();
        const std::string folder = Text::Format("{0}/start {1}", Files::TemporaryFolder(), ++starts);
        ASSERT_TRUE(Files::Move(Files::SaveFolder(), folder));
        Files::UseSaveFolder(folder);
        if (left) Files::Write(folder + "/device", *left);
        else Files::Remove(folder + "/device");
        Launch();
        PretendSignIn::Install();
    };
    OpenWindow();
    StartOnTheMap(5);
    const std::string player = QorVXP::SERVER_PID();
    for (const bool hasAccount : {false, true}) {
        if (hasAccount) SignInAsRobin();
        for (const auto& left : {std::optional<std::string>(), std::optional(std::string(32, '\0'))}) {
            SCOPED_TRACE(Text::Format("{0} {1}", hasAccount, left.has_value()));
            losesId(left);
            Touch("BTN_confirm");  // "You last played on another device"
            ASSERT_TRUE(Reaches("WorldMap")) << Sight::Describe();
            EXPECT_EQ(QorVXP::SERVER_PID(), player);
            EXPECT_EQ(ServerModel::Instance().currentStage(), 5);
            StartGame();
            PretendSignIn::Install();
        }
    }
}

// Two players share a device: each decides for themselves, and messages go to the one who plays.
TEST_F(AnAccount, KeepsItsWordOnPushMessagesBesideAnotherPlayer) {
    const auto isToldWhoHasTheDevice = [this] {
        return WaitUntil([this] { return LastArguments("register/pushtoken").Get("user_id") == UserId(); }, 5);
    };
    OpenWindow();
    StartOnTheMap(5);
    SignInAsRobin("btnFacebook");
    Notifications::GivePushToken("of this device");
    Frames(2);
    StartGame();
    Notifications::GivePushToken("of this device");
    PretendSignIn::Install();
    EXPECT_TRUE(isToldWhoHasTheDevice());
    Server::Instance().register_pushtoken_disable({}, true, true, false);
    const std::string robin = UserId();

    for (const char* button : {GEAR, "BTN_Logout", "BTN_yes"}) Touch(button);
    ASSERT_TRUE(Reaches("Title")) << Sight::Describe();
    Touch("BTN_confirm");
    ASSERT_TRUE(Reaches("Intro")) << Sight::Describe();
    EXPECT_NE(UserId(), robin);
    EXPECT_EQ(ServerModel::Instance().user_data->push_disabled, "0");
    EXPECT_TRUE(isToldWhoHasTheDevice());

    StartOnTheMap(4);
    SignInAsRobin("btnFacebook");
    ASSERT_TRUE(Reaches("WorldMap")) << Sight::Describe();
    EXPECT_EQ(UserId(), robin);
    EXPECT_EQ(ServerModel::Instance().user_data->push_disabled, "1");
    EXPECT_TRUE(isToldWhoHasTheDevice());
}

TEST_F(AnAccount, AtTheGameServiceGetsTheMedalsEarnedSoFarAndLaterOnesAtTheNextStart) {
    const auto restartAt = [&](int nextStage) {
        Server::Instance().stage_info_set({}, nextStage, 1, false, false);
        Launch();
        PretendGameServices::Install();
        ASSERT_TRUE(ComesThrough());
    };
    OpenWindow();
    StartOnTheMap(4);
    restartAt(7);
    for (const char* button : {"BTN_toggle", "BTN_achievement"}) Touch(button);
    EXPECT_EQ(Sight::TopPopup(), "PretendGameServices");
    Picture("achievements");
    EXPECT_TRUE(GameServices::IsUnlocked("test.stage_6"));
    EXPECT_FALSE(GameServices::IsUnlocked("test.stage_9"));

    GameServices::ShowLeaderboards();
    Wait(1);
    std::string page;
    for (const auto& label : PopupManager::Instance().topPopup()->gameObject->GetComponentsInChildren<Label>())
        page += label->GetText() + "|";
    EXPECT_THAT(page, testing::HasSubstr("stage 6")) << "the last one that they have cleared";

    restartAt(9);
    EXPECT_TRUE(WaitUntil([] { return GameServices::IsUnlocked("test.stage_9"); }, 10)) << Sight::Describe();
}
