#include "server/KeptCalls.h"

#include <gmock/gmock.h>

#include "core/ExtensionMethod.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/UserAttr.h"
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
        POINTS.Send(points, [&] { Calls().punch_addScore(onTried, points, false); });
    }
    // Which × answers, if there is a question about the network.
    static void GiveUp() {
        Press("BTN_close");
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

TEST_F(KeptCallsTest, AFailureThatPassesIsNoRefusal) {
    int total = 0;
    for (const int status : {401, 404, 500, 503}) {
        SCOPED_TRACE(status);
        Order("punch/addscore", {Fault::STATUS, status});
        Score(30);
        GiveUp();
        EXPECT_TRUE(answers.empty());
        EXPECT_EQ(PointsOnServer(), total += 30);
        EXPECT_THAT(std::exchange(answers, {}), ElementsAre("30+"));
    }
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
    POINTS.Send(30, [&] { Calls().batch({}, calls); });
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
