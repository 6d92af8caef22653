#include <gmock/gmock.h>

#include "WireClient.h"
#include "account/settings/PopupPolicyAgree.h"
#include "app/LoadingManager.h"
#include "app/title/Title.h"
#include "core/platform/QorBuildSettings.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/account/AgreePerUser.h"
#include "engine/Application.h"
#include "engine/Input.h"
#include "engine/platform/ParloSDK.h"
#include "localserver/Database.h"
#include "server/KeptCalls.h"
#include "server/LoginUnderWay.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"

using testing::HasSubstr;
using testing::StartsWith;

namespace {

TEST_F(Title, AnAgreementThatTheServerMissedIsSentWithTheNextStart) {
    StartGame();
    PopupPolicyAgree::UNSENT.Set(true);
    StartGame();
    EXPECT_FALSE(PopupPolicyAgree::UNSENT.Get());
    EXPECT_TRUE(Model().agree_per_user->IsAgreed());
}

TEST_F(Title, TheSignInCanPauseTheStepsAndReopenTheTitleButNotDuringThePull) {
    Launch();
    ASSERT_TRUE(ComesTo("(6/19)"));
    for (const Hub message :
         {Hub::RESUME_PROCESSING, Hub::PAUSE_PROCESSING, Hub::PAUSE_PROCESSING, Hub::RESUME_PROCESSING})
        Tell(message);
    Wait(3);
    EXPECT_THAT(TitleStatus(), HasSubstr("(6/19)"));

    Tell(Hub::RESUME_PROCESSING);
    ASSERT_TRUE(ComesTo("(16/19)"));
    Tell(Hub::GO_TO_TITLE);
    Tell(Hub::GO_TO_TITLE);
    ASSERT_TRUE(WaitUntil([] { return LoadingManager::Instance().IsShowing(); }));
    EXPECT_EQ(Calls("batch"), 2);  // both pulls
    EXPECT_TRUE(ComesTo("/17)"));
    EXPECT_TRUE(Reaches("Intro"));
    EXPECT_EQ(Calls("init"), 2);
}

TEST_F(Title, ASilentPlatformDoesntHoldTheStart) {
    Launch();
    ParloSDK::StaySilent(ParloSDK::ParloAPI::INITIALIZE);
    EXPECT_TRUE(Reaches("Intro", 10));
    EXPECT_EQ(Calls("vxp/set/member"), 0);
}

TEST_F(Title, TheReviewersBuildWaitsForThePlatformButNotForEver) {
    Launch();
    QorBuildSettings::SetPARLO_INSPECTION_MODE(true);
    ParloSDK::StaySilent(ParloSDK::ParloAPI::INITIALIZE);
    Wait(14);
    EXPECT_THAT(TitleStatus(), HasSubstr("(8/19)"));
    EXPECT_TRUE(Reaches("Intro", 10));
    QorBuildSettings::SetPARLO_INSPECTION_MODE(false);
}

TEST_F(Title, AnUnansweredPolicyIsAskedAgainAndItsRefusalBeginsAnew) {
    StartGame();
    for (const bool agrees : {true, false}) {
        QorVXP::SetPOLICY_STATUS(QorVXP::EPolicy::SHOWED);
        const int logins = Calls("init");
        Launch();
        Wait(3);
        const auto policy = PopupManager::Instance().GetPopup<PopupPolicyAgree>();
        ASSERT_TRUE(policy);
        policy->SetParam(PopupPolicyAgree::EParam::B_AGREE, agrees);
        policy->Close();
        ASSERT_TRUE(Reaches("Intro")) << TitleStatus();
        EXPECT_EQ(QorVXP::POLICY_STATUS(), agrees ? QorVXP::EPolicy::AGREED : QorVXP::EPolicy::NONE);
        EXPECT_EQ(Calls("init") - logins, agrees ? 1 : 2);
    }
}

TEST_F(Title, APlayerKeepsAnAccountThatWasToBeDeletedOrQuits) {
    StartInLobby(5);
    Server::Instance().register_un({}, QorVXP::SERVER_PID(), false);
    Wait(1);
    Server::Instance().stage_info_set({}, 6, 1, false, false);  // the answer was lost, and they played on

    Launch();
    EXPECT_EQ(NextPopup(), Says("ALERT_DELETE_PROGRESS_USER_DESC_V2"));
    Wait(1);
    Picture("deletion");
    for (const char* answer : {"BTN_no", "BTN_yes"}) {  // nothing is forgotten that the server hasn't heard
        for (int i = 0; i < 4; ++i) Order("offline/validate/log", {Fault::DROP});
        Press(answer);
        EXPECT_EQ(NextPopup(), Says("E_NETWORK_ERROR")) << answer;
        Press("BTN_confirm");
        EXPECT_EQ(NextPopup(), Says("ALERT_DELETE_PROGRESS_USER_DESC_V2")) << answer;
        Wait(1);
    }
    Press("BTN_yes");
    ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
    EXPECT_EQ(Model().currentStage(), 6);
}

// Also where guests' links lead there, as games before 2027 have left them.
TEST_F(Title, ATownThatIsAboutToGoMovesHereOnlyWhenItIsKept) {
    StartInLobby(5);
    const std::string town = QorVXP::SERVER_PID();
    WireClient tablet("tablet");
    tablet.playerId = town;
    const auto deleteThere = [&] {
        tablet.Call("vxp/platform", {{"platform", "QOR_GUEST"}, {"platform_id", QorVXP::QOR_GUEST_ID()}});
        tablet.Call("init/re", {{"platform_id", town}});
        tablet.Call("register/un", {{"platform_id", town}});
    };
    deleteThere();
    for (const char* answer : {"", "BTN_yes", "BTN_no"}) {
        SCOPED_TRACE(answer);
        const int moves = Calls("init/re");
        Launch();
        EXPECT_EQ(NextPopup(), Says("ALERT_DELETE_PROGRESS_USER_DESC_V2"));
        EXPECT_EQ(Calls("init/re"), moves);
        if (*answer) Press(answer);
        else Input::PressKey(EKey::BACK);
        if (std::string_view(answer) == "BTN_yes") {
            ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
            EXPECT_EQ(Model().currentStage(), 5);
            deleteThere();
        } else {
            EXPECT_TRUE(WaitUntil(Application::IsQuitting, 2));
            EXPECT_EQ(tablet.LogIn()["user_info"]["device_id"].AsText(), "tablet");
        }
    }
    Launch();
    ASSERT_TRUE(Reaches("Intro")) << TitleStatus();
    EXPECT_NE(QorVXP::SERVER_PID(), town);
}

// The player may have played on elsewhere, or is another one, whom their account has brought: only the server knows.
TEST_F(Title, AMoveWithoutAnAnswerNeedsTheServerAtTheNextStart) {
    StartInLobby(5);
    const std::string town = QorVXP::SERVER_PID(), other = "123456789";
    for (const std::string& next : {town, other}) {
        SCOPED_TRACE(next == town);
        if (next == town) Files::Write(LoginUnderWay::MoveOf(town), "{}");
        else QorVXP::SetNextSERVER_PID(next);
        StopServer();
        Launch();
        for (int alert = 0; alert < 2; ++alert) {
            EXPECT_NE(NextPopup(), "");
            Press(Control("BTN_close") ? "BTN_close" : "BTN_confirm");
        }
        Wait(5);
        EXPECT_EQ(Scene::Active().Name(), "Title");
        RestartServer();
        for (int alert = 0; alert < 5 && Scene::Active().Name() == "Title"; ++alert) {
            if (NextPopup() != "") Press(Control("BTN_Confirm") ? "BTN_Confirm" : "BTN_confirm");
            Wait(5);
        }
        ASSERT_TRUE(Reaches(next == town ? "WorldMap" : "Intro")) << TitleStatus();
        EXPECT_EQ(QorVXP::SERVER_PID(), next);
        EXPECT_FALSE(Files::Exists(LoginUnderWay::MoveOf(next)));
    }
}

TEST_F(Title, ABannedPlayerCanOnlyQuit) {
    StartGame();
    Local::Database(serverOptions.database, false).Run("UPDATE players SET status = 9");
    Launch();
    EXPECT_EQ(NextPopup(), Says("E_USER_BANNED"));
    Press("BTN_confirm");
    EXPECT_TRUE(Application::IsQuitting());
    EXPECT_THAT(TitleStatus(), HasSubstr("(9/19)"));
}

TEST_F(Title, AnAccountComesBackFromAnotherDeviceAlsoAfterAFailure) {
    StartInLobby(5);
    WireClient tablet("tablet");
    tablet.Call("vxp/platform", {{"platform", "QOR_GUEST"}, {"platform_id", QorVXP::QOR_GUEST_ID()}});
    tablet.Call("init/re", {{"platform_id", QorVXP::SERVER_PID()}});

    Order("init/re", {Fault::ERROR, 77});
    Launch();
    EXPECT_EQ(NextPopup(), Says("E_CHANGED_DEVICE"));
    Press("BTN_confirm");
    EXPECT_THAT(NextPopup(), StartsWith(Says("USER_INFO_UPDATE_FAILED")));
    Press("BTN_confirm");
    EXPECT_EQ(NextPopup(), Says("E_CHANGED_DEVICE"));
    Press("BTN_confirm");
    ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
    EXPECT_EQ(Model().currentStage(), 5);
}

// Another device of the same player, who looks at the map there or clears the next stage.
TEST_F(Title, WhatADeviceStillHasComesAlongUnlessThePlayerHasPlayedOnElsewhere) {
    static const KeptCalls NAMES("test/move", [](const Json& name, bool isCarriedOut) {
        if (isCarriedOut) Server::Instance().userflag_update({}, name.AsText(), "heard", false);
    });
    StartInLobby(5);
    WireClient tablet("tablet");
    tablet.Call("vxp/platform", {{"platform", "QOR_GUEST"}, {"platform_id", QorVXP::QOR_GUEST_ID()}});
    tablet.playerId = QorVXP::SERVER_PID();
    for (const bool playsThere : {false, true}) {
        SCOPED_TRACE(playsThere);
        const int stage = Model().currentStage();
        const std::string paidBefore = Text::Format("BEFORE{0}", stage), paidHere = Text::Format("HERE{0}", stage);
        Order("userprofile/update", {Fault::LOSE_REPLY});
        NAMES.Send(paidBefore, Server::Instance().userProfile_update({}, "Anna", true));
        Wait(0.5);
        StopServer();
        {
            const OfflineValidationDataManager::OneChange change;
            Server::Instance().stage_attr_set({}, stage, Json::Object().Set("cash", "30").Set("star_cnt", "1"), true);
            Server::Instance().stage_info_set({}, stage + 1, 1, false, true);
            NAMES.Send(paidHere, Server::Instance().userProfile_update({}, "Anna", true));
        }
        Wait(0.5);
        RestartServer();
        tablet.Call("init/re", {{"platform_id", tablet.playerId}});
        tablet.LogIn();
        tablet.Upload("", R"({"user_flag_set": {"SEEN": {"value": "1"}}})");
        const std::string next = R"({"stage_info": {"current_stage": "{0}", "current_episode": "1"}})";
        if (playsThere) tablet.Upload("", Text::Replace(next, "{0}", Text::From(stage + 2)));

        Launch();
        const std::string question = NextPopup();
        const std::string loss = "\n\n" + Says("MOVE_KEEPS_STAGES");
        EXPECT_EQ(question, Says("E_CHANGED_DEVICE") + (playsThere ? loss : ""));
        Press("BTN_confirm");
        ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
        EXPECT_EQ(Model().currentStage(), playsThere ? stage + 2 : stage + 1);
        EXPECT_TRUE(NAMES.Unanswered().empty());
        EXPECT_EQ(UserFlagExtension::GetText(paidBefore), "heard");
        EXPECT_EQ(UserFlagExtension::GetText(paidHere), playsThere ? "" : "heard");
    }
}

TEST_F(Title, AMoveThatTheGameNeverHeardOfIsEndedAtTheNextStart) {
    static const KeptCalls NAMES("test/unheard_move", [](const Json& name, bool isCarriedOut) {
        if (isCarriedOut) Server::Instance().userflag_update({}, name.AsText(), "heard", false);
    });
    StartInLobby(5);
    const int stage = Model().currentStage();
    Order("userprofile/update", {Fault::DROP});
    NAMES.Send("UNHEARD", Server::Instance().userProfile_update({}, "Anna", true));
    Wait(0.5);
    StopServer();
    Server::Instance().stage_attr_set({}, stage, Json::Object().Set("cash", "30").Set("star_cnt", "1"), true);
    RestartServer();
    WireClient tablet("tablet");
    tablet.Call("vxp/platform", {{"platform", "QOR_GUEST"}, {"platform_id", QorVXP::QOR_GUEST_ID()}});
    tablet.playerId = QorVXP::SERVER_PID();
    tablet.Call("init/re", {{"platform_id", tablet.playerId}});
    tablet.LogIn();
    const std::string next = R"({"stage_info": {"current_stage": "{0}", "current_episode": "1"}})";
    tablet.Upload("", Text::Replace(next, "{0}", Text::From(stage + 2)));

    Launch();
    NextPopup();
    for (int i = 0; i < 4; ++i) Order("init/re", {i == 0 ? Fault::LOSE_REPLY : Fault::DROP});
    Press("BTN_confirm");
    NextPopup();  // the game is closed here
    Launch();
    ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
    EXPECT_EQ(Model().currentStage(), stage + 2);
    EXPECT_TRUE(NAMES.Unanswered().empty());
    EXPECT_EQ(UserFlagExtension::GetText("UNHEARD"), "heard");
}

// While the player's flags are away, their owners would write them anew.
TEST_F(Title, TheOwnerOfALateAnswerFindsThePlayersFlags) {
    static const KeptCalls COUNTS("test/title", [](const Json&, bool) {
        Server::Instance().userflag_update({}, "COUNT", Text::From(PlayerFlag<int>("COUNT").Get() + 1), false);
    });
    StartInLobby(5);
    Server::Instance().userflag_update({}, "COUNT", "3", false);
    for (int i = 0; i < 3; ++i) Order("userprofile/update", {i == 0 ? Fault::LOSE_REPLY : Fault::DROP});
    COUNTS.Send({}, Server::Instance().userProfile_update({}, "Anna", true));
    Wait(0.5);
    Launch();
    ASSERT_TRUE(ComesThrough()) << TitleStatus();
    EXPECT_EQ(PlayerFlag<int>("COUNT").Get(), 4);
}

}  // namespace
