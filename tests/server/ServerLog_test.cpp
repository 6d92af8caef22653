#include "server/ServerLog.h"

#include <gmock/gmock.h>

#include "Fuzz.h"
#include "SlowAnswers.h"
#include "engine/files/Preferences.h"
#include "offline/PlayingOffline.h"
#include "server/SessionObserver.h"

namespace {

using testing::ElementsAre;

class ServerLogTest : public PlayingOffline {
protected:
    static void Report(const std::string& message, bool atOnce = false) {
        ServerLog::SendLog(EServerMethod::LOGS_STATS, message, {}, atOnce);
    }

    // The messages of each batch of reports that has reached the server.
    std::vector<std::string> Received() const {
        Drain();
        std::vector<std::string> batches;
        for (const auto& visit : gameServer->Journal()) {
            std::string messages;
            for (const Json call : Json::Parse(visit.arguments.Get("batch_list")).Items())
                messages += call["args"]["msg"].AsText();
            if (!messages.empty()) batches.push_back(messages);
        }
        return batches;
    }
};

TEST_F(ServerLogTest, EntriesWaitForTheNetworkAndGoOutInTens) {
    Start(true);
    Device::SetNetworkStatus("NOT_CONNECTED");
    for (char letter = 'a'; letter <= 'u'; ++letter) Report({letter}, true);
    EXPECT_THAT(Received(), ElementsAre());
    Kill();
    Start(true);
    Report("v", true);
    Report("a", true);
    EXPECT_THAT(Received(), ElementsAre("abcdefghij", "klmnopqrst", "uva"));

    ServerLog::SendLog(EServerMethod::LOGS_NOTICE, "", {}, false);
    ServerLog::SendLog(EServerMethod::LOGS_ERROR, "", Json::Object().Set("n", 1), false);
    ServerLog::SendLog(EServerMethod::LOGS_ACTION, "", Json::Array(), true);
    Drain();
    std::vector<std::string> calls;
    for (const Json call : Json::Parse(LastArguments("batch").Get("batch_list")).Items())
        calls.push_back(Text::Split(call["api"].View(), '/').at(2) + " " + call["args"]["vars"].AsText());
    EXPECT_THAT(calls, ElementsAre("warning {}", R"(error {"n":"1"})", "action "));
}

TEST_F(ServerLogTest, NothingIsLostOrGivenToAnotherPlayerAtTheTitle) {
    Start(true);
    Statics::Instance().error_msgs.Clear();  // by which the player would be asked to try again
    Order("batch", {Fault::STATUS, 503});
    Report("a", true);
    Drain();
    ServerLog::Clear();
    Report("b");
    Model().Clear();
    Report("0");

    QorVXP::SetSERVER_PID("56");
    Start(true);
    Report("x", true);
    ServerLog::Clear();  // while they are under way
    Report("y");
    EXPECT_THAT(Received(), ElementsAre("a", "0x", "y"));

    Model().Clear();
    Report("1");
    QorVXP::SetSERVER_PID("55");
    Start(true);
    Report("c", true);
    EXPECT_EQ(Received().back(), "1abc");
}

TEST_F(ServerLogTest, AfterAFullDiskTheReportsFromBeforeTheLoginGoOutOnce) {
    Start(true);
    const std::string fresh = ServerLog::KeyGenerate(Model().user_id()) + ".new";
    Model().Clear();
    Report("0");
    Files::MakeFolder(fresh);  // nothing can be written there
    Start(true);
    Report("a");
    Files::RemoveFolder(fresh);
    Report("b", true);
    EXPECT_EQ(Received().back(), "0ab");

    Kill();
    Start(true);
    Report("c", true);
    EXPECT_EQ(Received().back(), "c");
}

TEST_F(ServerLogTest, WhatIsRefusedHoldsNothingUpAndTheOldestMakeRoom) {
    Start(true);
    Order("batch", {Fault::ERROR, 77});
    Report("bad", true);
    Drain();
    Report("good", true);
    EXPECT_THAT(Received(), ElementsAre("bad", "good"));

    Device::SetNetworkStatus("NOT_CONNECTED");
    for (int i = 0; i < 105; ++i) Report(Text::Format("{0};", i), true);
    Device::SetNetworkStatus("WIFI");
    ServerLog::SendToServer();
    const auto batches = Received();
    EXPECT_EQ(batches.size(), 12u);
    EXPECT_EQ(batches.at(2), "10;11;12;13;14;15;16;17;18;19;");
}

TEST_F(ServerLogTest, ReportsGoOutBeforeTheLoginAndWithAPurchase) {
    ServerRequestManager::Instance().Initialize(Model(), "DEV");
    Report("early", true);
    Drain();
    EXPECT_FALSE(Model().error);
    Start(true);
    ClearStage(900);
    Calls().payment_package({}, 30011, "shop", 1, false);
    EXPECT_THAT(Received(), ElementsAre("early", "package/30011/shop"));
    EXPECT_THAT(LastArguments("offline/validate/log").Get("logs"), testing::ContainsRegex("1004:3:3001:[0-9]+:1:"));
}

// That they are slow is reported too, with the next one.
TEST_F(ServerLogTest, SlowReportsComeToAnEnd) {
    const SlowAnswers answers(serverOptions);
    RestartServer();
    Start(true);
    const auto isAtRest = [] { return !ServerRequestManager::Instance().IsWaitingForServerResponse(); };
    answers.Take(4);
    Report("a", true);
    answers.Run(1);
    Report("b");  // while the first is under way
    EXPECT_TRUE(answers.Until(isAtRest, 12));
    answers.Take(0);
    EXPECT_THAT(Received(), ElementsAre("a", "bserver_response_time"));

    Kill();
    Start(true);
    Report("c", true);
    EXPECT_EQ(Received().back(), "server_response_timec");
}

TEST_F(ServerLogTest, TheSimpleSessionCountEndsWithALongGap) {
    Start(true);
    SessionObserver::Init();
    Frames(50, 0.25);
    Later(TimeSpan::FromSeconds(30));
    Frames(50, 0.25);
    EXPECT_THAT(Received(), ElementsAre());
    Later(TimeSpan::FromSeconds(200));
    Frames(5, 0.25);
    ASSERT_THAT(Received(), ElementsAre("session"));
    const Json data = Json::Parse(Json::Parse(LastArguments("batch").Get("batch_list"))[0]["args"]["vars"].View());
    EXPECT_NEAR(data["time"].AsInt(), 23, 1);
}

TEST_F(ServerLogTest, FuzzTheFile) {
    Start(true);
    ServerLog::SendLog(EServerMethod::LOGS_ERROR, "one", Json::Object().Set("n", 1), false);
    Report("two");
    const std::string path = ServerLog::KeyGenerate(Model().user_id());
    Fuzz({*Files::Read(path)}, [&](const std::string& input) {
        Files::Write(path, input);
        ServerLog::Clear();
        Report("after", true);
        ServerRequestManager::Instance().Initialize(Model(), "DEV");
        EXPECT_THAT(*Files::Read(path), testing::HasSubstr("after"));
        return Text::Contains(*Files::Read(path), "two");
    });
}

}  // namespace
