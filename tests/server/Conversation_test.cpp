#include <gmock/gmock.h>

#include "Online.h"
#include "Screens.h"
#include "account/QorVXP.h"
#include "data/model/ServerModel.h"
#include "data/model/records/StageInfo.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/Statics.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/ServerRequestManager.h"
#include "ui/IndicatorUI.h"

namespace {

using ProjectExtensions::Locale;
using testing::ElementsAre;
using testing::StartsWith;

// The game and the local server, with the tables and texts that players get.
class ConversationTest : public WithScreens<Online> {
protected:
    ConversationTest() {
        transport.Initialize(model, "DEV");
        QorVXP::SetSERVER_PID("55");
        server.init(Note("init"), Statics::Instance().GetLocalSavedVersions(), false);
        Drain();
        EXPECT_EQ(std::exchange(outcomes, ""), "init+ ");
    }

    Server::Callback Note(const std::string& name) {
        return [this, name](bool isSuccess) { outcomes += name + (isSuccess ? "+ " : "- "); };
    }
    void Drain() {
        EXPECT_TRUE(WaitUntil([&] { return !transport.IsWaitingForServerResponse(); }, 2));
    }

    // The server says "registered" only the first time that it carries a player's login out.
    void LogInAsSomebodyNew() {
        QorVXP::SetSERVER_PID("56");
        server.init(Note("init"), Statics::Instance().GetLocalSavedVersions(), false);
    }

    // Lets the request go out and reach the server, which takes real time.
    void WaitUntilServerHas(size_t requests) {
        while (Paths().size() < requests) Frames(1, 0);
        Frames(2, 0);
    }

    ServerModel& model = ServerModel::Instance();
    Server& server = Server::Instance();
    ServerRequestManager& transport = ServerRequestManager::Instance();
    std::string outcomes;
};

TEST_F(ConversationTest, LoginAndABatch) {
    EXPECT_TRUE(model.registered);
    EXPECT_NE(model.user_id(), "");
    EXPECT_GT(model.user_attr->heart, 0);

    const std::string name = "a b+c&d=\"é\"\\ 가😀";
    Json calls = Json::Array();
    calls.Add(server.stage_info({}, true));
    calls.Add(server.userProfile_update({}, name, true));
    server.batch(Note("batch"), calls);
    server.logs_stats(Note("log"), name, {}, false);
    Drain();
    EXPECT_EQ(outcomes, "batch+ log+ ");
    EXPECT_EQ(model.currentStage(), 1);
    EXPECT_EQ(Json::Parse(LastArguments("batch").Get("batch_list"))[1]["args"]["name"].AsText(), name);
    EXPECT_EQ(LastArguments("logs/stats").Get("msg"), name);
}

TEST_F(ConversationTest, WhatNeverArrivesIsOfferedAgain) {
    for (const Fault& fault : {Fault{Fault::DROP}, {Fault::GARBAGE}, {Fault::STATUS, 503}}) {
        transport.Initialize(model, "DEV");
        Order("stage/info", fault);
        server.stage_info(Note("a"), false);
        EXPECT_EQ(Shown(), Locale("POPUP_NETWORK_UNAVAILABLE_DESC")) << fault.kind;
        Picture("lost");
        Press("BTN_Confirm");
        Drain();
        EXPECT_EQ(std::exchange(outcomes, ""), "a+ ");
    }
}

TEST_F(ConversationTest, ALostReplyIsFetchedAgainWithoutDoingTheCallTwice) {
    UseTexts("ko");
    Order("init", {Fault::LOSE_REPLY});
    LogInAsSomebodyNew();
    EXPECT_EQ(Shown(), Locale("POPUP_NETWORK_UNAVAILABLE_DESC"));
    Picture("lost-ko");
    Press("BTN_Confirm");
    Drain();
    EXPECT_EQ(outcomes, "init+ ");
    EXPECT_TRUE(model.registered);
}

TEST_F(ConversationTest, ARequestThatGoesOutTwiceIsAnsweredOnce) {
    Order("init", {Fault::HANG_UP});
    LogInAsSomebodyNew();
    Drain();
    EXPECT_THAT(Paths(), ElementsAre("init", "init", "init"));
    EXPECT_EQ(outcomes, "init+ ");
    EXPECT_TRUE(model.registered);
    EXPECT_FALSE(Top());
}

TEST_F(ConversationTest, ALateReplyIsNotReadAndTheRetryIs) {
    Order("stage/info", {Fault::HOLD});
    server.stage_info(Note("a"), false);
    WaitUntilServerHas(2);
    Wait(14.8);
    EXPECT_FALSE(Top());
    EXPECT_EQ(Shown(), Locale("POPUP_NETWORK_UNAVAILABLE_DESC"));
    EXPECT_EQ(model.latestErrorCode(), -8888);
    gameServer->ReleaseHeld();

    Order("stage/info", {Fault::HOLD});
    Press("BTN_Confirm");
    WaitUntilServerHas(3);
    Wait(3);
    EXPECT_FALSE(Top());
    EXPECT_EQ(model.currentStage(), 0);
    ReleaseHeld();
    Drain();
    EXPECT_EQ(outcomes, "a+ ");
    EXPECT_EQ(model.currentStage(), 1);
}

// The server has written the answer before that, and its clock has gone on since.
TEST_F(ConversationTest, WhoClosesTheLidBeforeAnAnswerCameFindsItAndTheRightTime) {
    for (const TimeSpan night : {TimeSpan::FromSeconds(20), TimeSpan::FromHours(9)}) {
        Order("stage/info", {Fault::HOLD});
        const size_t before = Paths().size();
        server.stage_info(Note("a"), false);
        WaitUntilServerHas(before + 1);
        Later(night);
        Wait(1);
        EXPECT_FALSE(Top());
        ReleaseHeld();
        Drain();
        EXPECT_EQ(std::exchange(outcomes, ""), "a+ ");
        EXPECT_LT(std::abs((model.serverTime() - DateTime::UtcNow()).TotalSeconds()), 1);
    }
}

TEST_F(ConversationTest, WithoutAServerWhoHasPaidIsToldAfterThreeRetries) {
    gameServer.reset();
    server.payment_cash_status(Note("a"), false);
    for (int i = 0; i < 3; ++i) Press("BTN_Confirm");
    EXPECT_EQ(Shown(), Locale("E_OFFLINE"));
    Picture("offline");
    Press("BTN_confirm");
    EXPECT_EQ(outcomes, "a- ");
}

TEST_F(ConversationTest, Refusals) {
    IndicatorUI::CreateInstance();
    Order("item", {Fault::ERROR, 9004});
    server.item(Note("a"), false);
    Wait(0.5);
    Picture("toast");
    EXPECT_FALSE(Top());

    server.todo(Note("b"), false);
    EXPECT_THAT(Shown(), StartsWith(Locale("E_SERVER_UNKNOWN_CALL")));
    Picture("refused");
    ExpectLog(ELog::ERROR, "refuses todo");
    Press("BTN_confirm");
    EXPECT_EQ(outcomes, "a- b- ");

    Files::UseSaveFolder(Files::TemporaryFolder() + "/another device");
    server.item(Note("c"), false);
    EXPECT_THAT(Shown(), StartsWith(Locale("E_SERVER_NOT_SIGNED_IN")));
}

}  // namespace
