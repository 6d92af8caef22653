#include "Screens.h"
#include "ScriptedServer.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/Unasked.h"
#include "engine/Input.h"
#include "engine/platform/Device.h"
#include "locale/ProjectExtensions.h"
#include "server/KeptCalls.h"
#include "server/OfflineNotice.h"
#include "server/ServerFailure.h"
#include "server/ServerReach.h"
#include "server/UnseenAnswer.h"
#include "server/offline/UploadOfflineLog.h"
#include "ui/IndicatorUI.h"

namespace {

using ProjectExtensions::Locale;

// "" is a line that breaks off. A server that says nothing at all ends the same way, only later.
class SilentServerTest : public WithScreens<ScriptedServer> {
protected:
    SilentServerTest() {
        Rows("error_msgs", R"({"code": -9999, "msg": "E_OFFLINE", "type": 2})");
        Device::SetNetworkStatus("WIFI");
        IndicatorUI::CreateInstance();
    }
    ~SilentServerTest() override { Device::SetNetworkStatus({}); }

    void Break(int answers) {
        for (int i = 0; i < answers; ++i) LineUp({""});
    }
    // With a call that nobody has asked for. The first look comes a second later.
    void FallSilent(int answers = 1) {
        Break(answers);
        server.item({}, false);
        ASSERT_TRUE(WaitUntil([] { return !NetworkHelper::IsOnline(); }, 5));
    }
};

TEST_F(SilentServerTest, ThePlayerReadsOfItOnceAndIsOfflineUntilTheServerAnswers) {
    Break(1);
    server.item(Note("a"), false);
    server.todo(Note("b"), false);
    EXPECT_EQ(Shown(), Locale("POPUP_NETWORK_UNAVAILABLE_DESC"));
    EXPECT_TRUE(NetworkHelper::IsOnline()) << "they may try it again";
    Break(2);  // for the first look, and the next
    Press("BTN_close");
    EXPECT_EQ(outcomes, "a- b- ");
    EXPECT_FALSE(NetworkHelper::IsOnline());
    Frames(60 * 20);
    EXPECT_FALSE(NetworkHelper::IsOnline());
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
    EXPECT_TRUE(WaitUntil([] { return NetworkHelper::IsOnline(); }, 60)) << "the game looks every half minute";
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
}

TEST_F(SilentServerTest, OkTriesThreeTimesAndThenTheGameGoesOn) {
    Break(4);
    server.item(Note("a"), false);
    Press("BTN_Confirm");
    EXPECT_TRUE(WaitUntil([&] { return outcomes == "a- "; }, 5));
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup()) << "one alert is enough";
    EXPECT_EQ(Toast(), Locale("SERVER_IS_SILENT"));
    EXPECT_EQ(Paths(), "/item/v1 /item/v1 /item/v1 /item/v1 ");
    EXPECT_FALSE(NetworkHelper::IsOnline());
}

// What a callback or a routine still calls for after "×" isn't the player's wish any more.
TEST_F(SilentServerTest, WhatFollowsFromACallThatWasGivenUpAsksNobody) {
    Break(2);
    server.item([&](bool) { server.userAttr(Note("b"), false); }, false);
    Press("BTN_close");
    EXPECT_TRUE(WaitUntil([&] { return outcomes == "b- "; }, 5));
    Frames(60);
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
}

Routine Co_Arrive(Server::Callback onAnswered) {
    const Unasked arrival;
    co_await NextFrame();
    Server::Instance().item([onAnswered](bool) { Server::Instance().todo(onAnswered, false); }, false);
    co_await Seconds(60);
}

TEST_F(SilentServerTest, WhatNobodyHasAskedForFailsWithoutAWord) {
    const struct {
        const char* name;
        std::function<void()> call;
    } cases[] = {
        {"no callback", [&] { server.item({}, false); }},
        {"an unseen answer", [&] { server.item(UnseenAnswer{[](bool) {}}, false); }},
        {"a report", [&] { server.logs_stats(Note(""), "m", {}, false); }},
        {"the arrival, and what follows from it", [&] { transport.StartRoutine(Co_Arrive(Note(""))); }},
        {"what the game waits for briefly", [&] { server.item(ServerReach::Briefly([](bool) {}), false); }},
    };
    for (const auto& [name, call] : cases) {
        Break(2);
        call();
        Frames(30);
        EXPECT_TRUE(PopupManager::Instance().hasNoPopup()) << name;
        EXPECT_TRUE(WaitUntil([] { return NetworkHelper::IsOnline(); }, 60)) << name;
        EXPECT_TRUE(Drain()) << name;
    }
}

TEST_F(SilentServerTest, ATapThatNeedsTheServerLooksForItFirst) {
    int opened = 0;
    const std::function<void()> open = [&] {
        if (NetworkHelper::IsOnline()) opened += PopupManager::Instance().hasNoPopup();
        else OfflineNotice::Tell(open, "needed");
    };
    FallSilent(2);
    Frames(60 * 15);  // the first look is over, and some time has gone by
    ASSERT_FALSE(NetworkHelper::IsOnline());

    Break(1);
    open();
    EXPECT_EQ(Shown(), "needed");
    EXPECT_EQ(opened, 0);
    Press("BTN_Confirm");
    EXPECT_TRUE(WaitUntil([&] { return opened == 1; }, 5)) << "OK tries it again";
    EXPECT_TRUE(NetworkHelper::IsOnline());
}

TEST_F(SilentServerTest, OkLooksForTheServerForWhoeverAsks) {
    FallSilent(2);
    Frames(60 * 3);
    for (const bool isBack : {false, true}) {
        if (!isBack) Break(1);
        std::optional<bool> retries;
        OfflineNotice::Ask({}, [&](bool isRetry) {
            retries = isRetry;
            EXPECT_FALSE(Unasked::IsNow()) << "they have said so";
        });
        Press("BTN_Confirm");
        EXPECT_TRUE(WaitUntil([&] { return retries == true; }, 1));
        EXPECT_EQ(NetworkHelper::IsOnline(), isBack);
    }
}

// One that has failed while a notice was open. Its own opens after that.
TEST_F(SilentServerTest, OkGoesForACallThatWaitsButNotForAPayment) {
    for (const bool isPayment : {false, true}) {
        std::optional<bool> retries;
        ServerReach::isSilent = true;
        OfflineNotice::Ask({}, [&](bool isRetry) { retries = isRetry; });
        ASSERT_NE(Shown(), "");
        Break(1);
        if (isPayment) server.payment_cash_status(Note("a"), false);
        else server.item(Note("a"), false);
        Frames(60);
        Press("BTN_Confirm");
        if (isPayment) Press("BTN_Confirm");
        EXPECT_TRUE(WaitUntil([&] { return retries == true && outcomes != ""; }, 5)) << isPayment;
        EXPECT_EQ(std::exchange(outcomes, ""), "a+ ");
        EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
    }
}

TEST_F(SilentServerTest, WhoeverAsksWhileANoticeIsThereHearsThePlayersAnswer) {
    for (const bool isRetry : {false, true}) {
        std::string heard;
        const auto ask = [&](const char* name, std::function<void()> then = {}) {
            OfflineNotice::Ask({}, [&heard, name, then](bool retries) {
                heard += name + std::string(retries ? "+ " : "- ");
                if (then) then();
            });
        };
        ask("first", [&] { ask("next"); });
        ask("together");
        ASSERT_NE(Shown(), "");
        ask("meanwhile");
        Press(isRetry ? "BTN_Confirm" : "BTN_close");
        EXPECT_EQ(std::exchange(heard, ""), isRetry ? "first+ meanwhile+ " : "first- meanwhile- ");
        while (Shown() != "") Press("BTN_close");
        EXPECT_EQ(heard, "together- next- ") << "which have a notice of their own";
    }
}

// They neither wait for it nor call it off.
TEST_F(SilentServerTest, CallsGoOnWhileTheGameLooksForTheServer) {
    FallSilent();
    network.Set("late 3");
    Run(2);
    EXPECT_FALSE(transport.IsWaitingForServerResponse()) << "hearts come back while no call is open";
    server.todo(Note("a"), false);
    Run(3);
    EXPECT_TRUE(NetworkHelper::IsOnline());
    Run(3);
    EXPECT_EQ(outcomes, "a+ ");
    EXPECT_EQ(Paths(), "/item/v1 /message/stat/v1 /todo/v1 ");
}

TEST_F(SilentServerTest, OkAsksAlsoWhileTheGameLooksForTheServerItself) {
    Rows("error_msgs",
         R"({"code": -9999, "msg": "E_OFFLINE", "type": 2}, {"code": -8888, "msg": "E_OFFLINE", "type": 2})");
    FallSilent();
    network.Set("silent");
    Run(3);
    ASSERT_FALSE(NetworkHelper::IsOnline());
    transport.TryServer(Note("ok"));
    Run(1);
    EXPECT_EQ(outcomes, "") << "it is on its way";
    Run(5);
    EXPECT_EQ(outcomes, "ok- ");
}

// Each press has less patience than an answer takes. What the player then asks for is waited for as ever.
TEST_F(SilentServerTest, WhoeverKeepsTryingFindsAServerThatIsOnlySlow) {
    Rows("error_msgs",
         R"({"code": -9999, "msg": "E_OFFLINE", "type": 2}, {"code": -8888, "msg": "E_OFFLINE", "type": 2})");
    for (const auto& [delay, expected] : {std::pair(6, "ok- ok+ a+ "), {12, "ok- ok- ok+ a+ "}}) {
        FallSilent();
        network.Set("late " + std::to_string(delay));
        for (int press = 0; press < 9 && !NetworkHelper::IsOnline(); ++press) {
            transport.TryServer(Note("ok"));
            Run(4.5);
        }
        server.item(Note("a"), false);
        Run(delay + 1);
        EXPECT_EQ(std::exchange(outcomes, ""), expected);
        network.Set("ok");
        Run(1);
    }
}

TEST_F(SilentServerTest, SomebodyElsesAnswerIsNoSignOfTheServer) {
    FallSilent();
    LineUp({Reply("Welcome to the hotel's network", "text/html"), Reply(R"({"hotel": 1})"), Reply("", "", 503)});
    for (const char* answer : {"page- ", "other- ", "busy- "}) {
        transport.TryServer(Note(Text::Split(answer, '-')[0]));
        EXPECT_TRUE(WaitUntil([&] { return outcomes != ""; }, 1));
        EXPECT_EQ(std::exchange(outcomes, ""), answer);
        EXPECT_FALSE(NetworkHelper::IsOnline());
    }
}

// The network comes back, and the game's own question has gone with the old connection.
TEST_F(SilentServerTest, OkAsksAnewWhenTheQuestionUnderWayBreaksOff) {
    FallSilent();
    network.Set("silent");
    Run(2);
    transport.TryServer(Note("ok"));
    Run(1);
    network.Set("ok");
    Run(1);
    EXPECT_EQ(outcomes, "ok+ ");
}

// The connection of the question under way hasn't outlived the night, which says nothing of the server.
TEST_F(SilentServerTest, TheServerIsFoundAtOnceWhenTheLidWasClosedDuringAQuestion) {
    FallSilent();
    network.Set("silent");
    Run(2);
    Break(1);
    Time::real += 3600;
    network.Set("ok");
    Run(1);
    EXPECT_TRUE(NetworkHelper::IsOnline());
}

// Whether a call was refused decides what becomes of it, such as of the offline log.
TEST_F(SilentServerTest, ALateSignSaysNothingOfTheCallThatThePlayerIsAskedAbout) {
    Rows("error_msgs", R"({"code": -8888, "msg": "E_OFFLINE", "type": 2})");
    ServerReach::isSilent = true;
    network.Set("late 12");
    LineUp({Refusal("1234")});
    transport.TryServer(Note("look"));
    Run(5);
    std::optional<bool> isLost;
    server.item([&](bool) { isLost = ServerFailure::IsAnswerLost(); }, false);
    Run(9);
    network.Set("ok");
    Press("BTN_close");
    EXPECT_EQ(outcomes, "look- ");
    EXPECT_EQ(isLost, true);
}

// The sign of life comes while the call is under way, or while "No connection" is open about it.
TEST_F(SilentServerTest, AServerThatHasGivenALateSignIsWaitedFor) {
    Rows("error_msgs", R"({"code": -8888, "msg": "E_OFFLINE", "type": 2})");
    for (const bool isRefused : {false, true}) {
        for (const int seconds : {6, 9}) {
            ServerReach::isSilent = true;
            network.Set("late " + std::to_string(seconds));
            if (isRefused) LineUp({Refusal("1234")});
            transport.TryServer(Note("look"));
            Run(4.5);
            server.item(Note("tap"), false);
            Run(5);
            EXPECT_TRUE(NetworkHelper::IsOnline()) << seconds;
            network.Set("late 6");
            if (seconds == 9) Press("BTN_Confirm");
            Run(14);
            EXPECT_EQ(std::exchange(outcomes, ""), "look- tap+ ") << seconds;
            network.Set("ok");
            server.item({}, false);
            Run(1);
        }
    }
}

TEST_F(SilentServerTest, ASilenceEndsThoughTheTitleBeganWithoutANetwork) {
    FallSilent(2);
    Device::SetNetworkStatus("NOT_CONNECTED");
    Connect("DEV");
    Frames(60);
    Device::SetNetworkStatus("WIFI");
    EXPECT_TRUE(WaitUntil([] { return NetworkHelper::IsOnline(); }, 60));
}

TEST_F(SilentServerTest, OfASlowServerThePlayerReadsOnceForEachTap) {
    network.Set("late 9");
    for (int tap = 0; tap < 2; ++tap) {
        Input::Press({10, 10}, Input::MOUSE);
        Frames(1);
        Input::Release(Input::MOUSE);
        Frames(1);
        server.item([&](bool) { server.todo(Note("b"), false); }, false);
        Run(4);
        EXPECT_EQ(Toast(), "");
        Run(1);
        EXPECT_EQ(Toast(), Locale("SERVER_IS_SLOW"));
        for (int second = 0; second < 12; ++second) {
            Run(1);
            if (second > 2) EXPECT_EQ(Toast(), "") << second;
        }
        Run(2);
        EXPECT_EQ(std::exchange(outcomes, ""), "b+ ");
    }
    UploadOfflineLog();  // as a stage does at its beginning
    for (int second = 0; second < 9; ++second) {
        Run(1);
        EXPECT_EQ(Toast(), "") << second;
    }
}

// A log that goes up in many parts
TEST_F(SilentServerTest, NobodyWaitsForLongBehindWhatGoesAhead) {
    int uploads = 0;
    transport.prepareUpload = [&]() -> std::optional<OfflineValidationDataManager::Upload> {
        return {{{"1:2;", Json::Object().Set("a", 1), "900", 8, "800"}, [&](bool isBooked) { uploads += isBooked; }}};
    };
    network.Set("late 9");
    server.item([&](bool isSuccess) { Note("a")(isSuccess), server.todo(Note("b"), false); }, false);
    Run(15);
    EXPECT_EQ(outcomes, "");
    Run(2);
    EXPECT_EQ(outcomes, "a- b- ");
    EXPECT_EQ(Toast(), Locale("SERVER_IS_SILENT"));
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
    EXPECT_TRUE(NetworkHelper::IsOnline());
    Run(3);
    EXPECT_EQ(uploads, 2) << "the one under way goes on";
}

// What they want stands behind an upload, and has done so for long.
TEST_F(SilentServerTest, WhoeverPressesOkWaitsAnewForAllThatTheyWant) {
    Rows("error_msgs", R"({"code": -8888, "msg": "E_OFFLINE", "type": 2})");
    int uploads = 1;
    transport.prepareUpload = [&]() -> std::optional<OfflineValidationDataManager::Upload> {
        if (uploads-- <= 0) return std::nullopt;
        return {{{"1:2;", Json::Object().Set("a", 1), "900", 8, "800"}, {}}};
    };
    network.Set("silent");
    server.item(Note("a"), false);
    Run(15.5);
    ASSERT_EQ(Shown(), Locale("POPUP_NETWORK_UNAVAILABLE_DESC"));
    network.Set("late 2");
    Press("BTN_Confirm");
    Run(5);
    EXPECT_EQ(outcomes, "a+ ");
}

const KeptCalls PORTIONS("test/portions", [](const Json&, bool) {});

TEST_F(SilentServerTest, ReportsMakeWayForThePlayer) {
    network.Set("late 4");
    server.todo({}, false);
    Run(3.5);
    server.logs_stats({}, "m", {}, false);
    PORTIONS.Send({}, server.punch_addScore({}, 10, true), {});
    server.item(Note("a"), false);
    Run(20);
    EXPECT_EQ(Paths(), "/todo/v1 /punch/addscore/v1 /item/v1 /logs/stats/v1 ");
}

// The server answers each look, and never the upload that goes out then.
TEST_F(SilentServerTest, WhatIsAlwaysLostIsTriedLessAndLess) {
    transport.prepareUpload = [] {
        return OfflineValidationDataManager::Upload{{"1:2;", Json::Object().Set("a", 1), "900", 8, "800"}, {}};
    };
    for (int i = 0; i < 100; ++i) LineUp({"", Success()});
    server.item({}, false);
    Frames(60 * 60);
    EXPECT_EQ(peer.Requests().size(), 11) << Paths();
    server.init_session(UnseenAnswer{[](bool) {}});  // whose answer says no more than those
    Frames(60 * 60);
    EXPECT_EQ(peer.Requests().size(), 13) << Paths();
}

TEST_F(SilentServerTest, WhatHasWaitedGoesOutWithTheFirstAnswer) {
    int pending = 1;
    transport.prepareUpload = [&]() -> std::optional<OfflineValidationDataManager::Upload> {
        if (pending == 0) return std::nullopt;
        return {{{"1:2;", Json::Object().Set("a", 1), "900", 8, "800"}, [&](bool isBooked) { pending -= isBooked; }}};
    };
    Break(1);
    server.logs_stats({}, "m", {}, false);
    EXPECT_TRUE(WaitUntil([&] { return pending == 0; }, 10));
    EXPECT_EQ(Paths(), "/logs/stats/v1 /message/stat/v1 /offline/validate/log/v1 ");
}

}  // namespace
