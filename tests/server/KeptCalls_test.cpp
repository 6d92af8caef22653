#include "server/KeptCalls.h"

#include <gmock/gmock.h>

#include "core/ExtensionMethod.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/UserInfo.h"
#include "data/model/records/races/PunchInfo.h"
#include "offline/PlayingOffline.h"

namespace {

using testing::ElementsAre;

// The kinds stay for the whole run, as those of the game do. What was answered is noted like "30+" or "30-".
std::vector<std::string> answers;
const KeptCalls POINTS("test/points", [](const Json& points, bool isCarriedOut) {
    answers.push_back(points.AsText() + (isCarriedOut ? "+" : "-"));
});

// A player of the race that counts the points of stages.
class KeptCallsTest : public PlayingOffline {
protected:
    KeptCallsTest() {
        answers.clear();
        ServeRounds({18}, 30);
        Start(true);
        Calls().punch({}, false);
        Drain();
    }

    static void Score(int points, ServerCallback onTried = {}) {
        POINTS.Send(points, Calls().punch_addScore({}, points, true), std::move(onTried));
    }
    // Which × answers, if there is a question about the network. Without a callback nobody waits, and none comes.
    static void GiveUp() {
        WaitUntil([] { return Top() || !ServerRequestManager::Instance().IsWaitingForServerResponse(); }, 2);
        if (Top()) Press("BTN_close");
        Drain();
    }
    static int PointsOnServer() {
        Calls().punch({}, false);
        Drain();
        return ExtensionMethod::IntValue(Model().punch_info->score);
    }
    static void StartAnew() {
        Kill();
        Start(true);
    }
};

// Whoever comes back is asked first. What is sent in the meantime, like the reports about friends, takes nothing along
// that the server would refuse.
TEST_F(KeptCallsTest, NothingGoesAheadWhileThePlayerIsOnAnotherDevice) {
    const std::string here = std::exchange(Model().user_info->device_id, "tablet");
    const size_t before = Paths().size();
    ClearStage();
    Score(30);
    const auto report = [] {
        Json calls = Json::Array();
        calls.Add(Calls().friend_list({}, true));
        Calls().batch({}, calls);
        Drain();
    };
    report();
    const auto paths = Paths();
    EXPECT_THAT(std::vector(paths.begin() + std::ptrdiff_t(before), paths.end()), ElementsAre("batch"));

    Model().user_info->device_id = here;
    report();
    EXPECT_THAT(answers, ElementsAre("30+"));
    EXPECT_FALSE(Offline().GetOfflineVaildateData());
}

TEST_F(KeptCallsTest, EachPortionCountsOnceWhateverComesInBetween) {
    const std::pair<const char*, std::function<void()>> pastimes[] = {
        {"nothing", [] {}},
        {"a stage",
         [] {
             ClearStage();
             Upload();
         }},
        {"a new start", StartAnew},
        {"a day without a network, with a stage",
         [] {
             Kill();
             Start(false);
             ClearStage();
             Later(TimeSpan::FromDays(1));
             StartAnew();
         }},
        {"many logs, and a login that the answer is stored behind",
         [] {
             for (int i = 0; i < 40; ++i) Calls().logs_stats({}, "test", {}, false);
             Drain();
             StartAnew();
         }},
    };
    int total = 0;
    for (const Fault& fault : {Fault{Fault::DROP}, Fault{Fault::LOSE_REPLY}})
        for (const auto& [name, pass] : pastimes) {
            SCOPED_TRACE(Text::Format("fault {0}, then {1}", int(fault.kind), name));
            std::string tried;
            Order("punch/addscore", fault);
            Score(30, [&tried](bool isSuccess) { tried += isSuccess ? "+" : "-"; });
            GiveUp();
            EXPECT_EQ(tried, "-");
            EXPECT_TRUE(answers.empty());
            EXPECT_EQ(POINTS.Unanswered().size(), 1u);

            pass();
            Score(100);
            Drain();
            EXPECT_EQ(PointsOnServer(), total += 130);
            EXPECT_THAT(std::exchange(answers, {}), ElementsAre("30+", "100+"));
            EXPECT_TRUE(POINTS.Unanswered().empty());
        }
}

TEST_F(KeptCallsTest, ALateRefusalIsAnAnswerAndDisturbsNobody) {
    const Fault refusals[] = {
        {Fault::ERROR, 9001}, {Fault::ERROR, 9004}, {Fault::ERROR, 12345}, {Fault::STATUS, 400}, {Fault::STATUS, 413}};
    for (const Fault& refusal : refusals) {
        SCOPED_TRACE(refusal.code);
        Order("punch/addscore", {Fault::DROP});
        Score(30);
        GiveUp();
        Order("punch/addscore", refusal);
        Score(70);
        Drain();
        EXPECT_FALSE(Top());
        EXPECT_THAT(std::exchange(answers, {}), ElementsAre("30-", "70+"));
    }
    EXPECT_EQ(PointsOnServer(), 350);
}

// Here it always fails at one call, as with a broken row in its tables.
TEST_F(KeptCallsTest, AServerThatFailsAtOneCallHoldsUpNoOther) {
    for (const int status : {401, 404, 500, 503}) {
        SCOPED_TRACE(status);
        Order("punch/addscore", {Fault::STATUS, status});
        Score(30);
        GiveUp();
        EXPECT_TRUE(KeptCalls::ArePutOff());

        // All others go without it: no question, and nothing that is made for it.
        std::string others;
        const auto asks = Paths().size();
        Calls().userAttr([&](bool isSuccess) { others += isSuccess ? "+" : "-"; }, false);
        Calls().punch([&](bool isSuccess) { others += isSuccess ? "+" : "-"; }, false);
        Drain();
        EXPECT_EQ(others, "++");
        EXPECT_EQ(Paths().size(), asks + 2);

        // A later kept call may rest on it. So it waits as well, and its caller hears of that.
        Order("punch/addscore", {Fault::STATUS, status});
        std::string later;
        Score(70, [&](bool isSuccess) { later = isSuccess ? "+" : "-"; });
        Drain();
        EXPECT_FALSE(Top());
        EXPECT_EQ(later, "-");
        EXPECT_EQ(POINTS.Unanswered().size(), 2u);

        Order("punch/addscore", {Fault::STATUS, status});  // in the next start too
        StartAnew();
        EXPECT_FALSE(Top());
        EXPECT_TRUE(answers.empty());
        StartAnew();
        EXPECT_THAT(std::exchange(answers, {}), ElementsAre("30+", "70+"));
    }
    EXPECT_EQ(PointsOnServer(), 400);
}

// Unless it fails at everything: then it is being repaired.
TEST_F(KeptCallsTest, WhatTheServerFailsAtForDaysIsRefused) {
    const Fault failure{Fault::STATUS, 503};
    Order("punch/addscore", failure);
    Score(30);
    GiveUp();
    for (int day = 0; day < 5; ++day) {
        Later(TimeSpan::FromDays(1));
        Kill();
        Start(false);
        Device::SetNetworkStatus("WIFI");
        Order("punch/addscore", failure);
        Order("userattr", failure);
        Calls().userAttr({}, false);
        GiveUp();
    }
    EXPECT_TRUE(answers.empty());

    for (const char* heard : {"", "30-"}) {
        Later(TimeSpan::FromDays(1));
        EXPECT_EQ(Text::Join(answers, ","), "");
        Order("punch/addscore", failure);
        StartAnew();
        EXPECT_EQ(Text::Join(answers, ","), heard);
    }
}

// What the owner makes of the answer reaches the server, while the call can't be taken off the disk.
TEST_F(KeptCallsTest, OnAFullDiskTheOwnerHearsOfAnAnswerOnceAllTheSame) {
    static const KeptCalls COUNTS("test/count", [](const Json&, bool) {
        Calls().userflag_update({}, "COUNT", Text::From(PlayerFlag<int>("COUNT").Get() + 1), false);
    });
    const auto count = [] { COUNTS.Send({}, Calls().punch_addScore({}, 1, true)); };
    Order("punch/addscore", {Fault::DROP});
    count();
    GiveUp();

    const std::string inItsWay = Offline().FilePath() + ".new";
    Files::MakeFolder(inItsWay);
    Calls().punch({}, false);
    Drain();
    Upload();
    EXPECT_EQ(PlayerFlag<int>("COUNT").Get(), 1);
    Kill();
    Files::RemoveFolder(inItsWay);
    Start(true);
    EXPECT_EQ(PlayerFlag<int>("COUNT").Get(), 1);
    EXPECT_TRUE(COUNTS.Unanswered().empty());

    count();
    Drain();
    EXPECT_EQ(PlayerFlag<int>("COUNT").Get(), 2);
    ExpectLog(ELog::ERROR, "The offline log can't be written");
}

// The title drops all calls that wait, and their callbacks. A login that has run out is no reason against a call, but
// one that never gets past it would lead there for ever.
TEST_F(KeptCallsTest, ACallSurvivesTheWayToTheTitleOnce) {
    AllowMissing("Title");
    Order("punch/addscore", {Fault::ERROR, 9003});
    Score(30, [](bool) { ADD_FAILURE() << "the title drops it"; });
    Score(70);
    Press("BTN_confirm");
    Start(true);
    EXPECT_EQ(PointsOnServer(), 100);
    EXPECT_THAT(std::exchange(answers, {}), ElementsAre("30+", "70+"));

    Order("punch/addscore", {Fault::ERROR, 9003});
    Score(5);
    Press("BTN_confirm");
    LogIn(true);
    EXPECT_TRUE(answers.empty());
    Order("punch/addscore", {Fault::ERROR, 9003});
    Calls().punch({}, false);
    Press("BTN_confirm");
    EXPECT_THAT(answers, ElementsAre("5-"));
}

// The answer was written before the player went on.
TEST_F(KeptCallsTest, AnAnswerThatIsAskedForAgainBringsTheRecordsOfToday) {
    Json calls = Json::Array().Add(Calls().punch_addScore({}, 30, true));
    calls.Add(Calls().userAttr({}, true));
    Order("batch", {Fault::LOSE_REPLY});
    POINTS.Send(30, calls);
    GiveUp();
    ClearStage();
    const int cash = Model().user_attr->cash;
    bool isDone = false;
    KeptCalls::SendAgain([&](bool isSuccess) { isDone = isSuccess; });
    Drain();
    Frames(1);
    EXPECT_TRUE(isDone);
    EXPECT_THAT(answers, ElementsAre("30+"));
    EXPECT_EQ(Model().user_attr->cash, cash);
}

// The call has left the disk by then, and the model's cache only follows.
TEST_F(KeptCallsTest, AKillRightAfterAnAnswerForgetsNothingThatItBrought) {
    Json calls = Json::Array().Add(Calls().punch_addScore({}, 30, true));
    calls.Add(Calls().cashshop_getDailyCash({}, true)).Add(Calls().userAttr({}, true));
    ClearStage();
    Wait(3);  // until all of this is in the cache
    const int cash = Model().user_attr->cash;
    POINTS.Send(30, calls);
    ASSERT_TRUE(WaitUntil([] { return !answers.empty(); }, 2));
    ClearStage();
    const auto now = Progress();
    EXPECT_GT(Model().user_attr->cash, cash + 30);
    Kill();
    Start(false);
    EXPECT_EQ(Model().punch_info->score, "30");
    EXPECT_EQ(Progress(), now);
}

// A kill between two files would lose the points, or count them twice.
TEST_F(KeptCallsTest, ACallAndWhatItWasMadeOfAreSavedTogether) {
    Calls().userflag_update({}, "WAITING", "30", false);
    const auto before = Files::Read(Offline().FilePath());
    {
        const OfflineValidationDataManager::OneChange change;
        Score(30);
        EXPECT_EQ(Files::Read(Offline().FilePath()), before);
        Calls().userflag_update({}, "WAITING", "0", false);
    }
    StartAnew();
    EXPECT_EQ(PointsOnServer(), 30);
    EXPECT_EQ(UserFlagExtension::GetText("WAITING"), "0");
}

}  // namespace
