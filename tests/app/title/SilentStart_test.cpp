#include "FromTitle.h"
#include "SlowAnswers.h"
#include "app/StreamingVideo.h"
#include "assets/AssetbundleManager.h"
#include "core/platform/NetworkHelper.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/Time.h"
#include "engine/objects/Scene.h"
#include "engine/platform/Device.h"
#include "events/quillon/Quillon.h"
#include "server/Server.h"
#include "ui/popup/PopupManager.h"
#include "world/OnTheMap.h"

namespace {

class SilentStart : public OnTheMap, public testing::WithParamInterface<const char*> {};

// The server holds the call, and with it all others.
TEST_P(SilentStart, BringsThePlayerToTheMap) {
    HavePlayed(12, FIRST_MISSION);
    Launch();
    Order(GetParam(), {Fault::HOLD});
    ASSERT_TRUE(WaitUntil(IsLive));
    EXPECT_LE(Time::real, 20);
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());

    ReleaseHeld();
    EXPECT_TRUE(WaitUntil([] { return NetworkHelper::IsOnline(); }, 60));
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
}
INSTANTIATE_TEST_SUITE_P(Calls, SilentStart, testing::Values("init", "batch", "message/stat"));

// It falls silent after the first question for a download's size.
using FirstStartInATunnel = FromTitle;

TEST_F(FirstStartInATunnel, WaitsForTheServerOnlyOnce) {
    Launch();
    const auto isBundle = [](const std::string& path) { return path.starts_with("content/assetbundles/"); };
    ASSERT_TRUE(WaitUntil([&] { return std::ranges::any_of(Paths(), isBundle); }));
    for (int i = 0; i < 50; ++i) Order("", {Fault::HOLD});
    ASSERT_TRUE(Reaches("GameMain"));
    EXPECT_LE(Time::real, 25) << "the film can't be had either";
    ReleaseHeld();
}

// Nothing was missed, so the opening film gets the time that it takes.
using SlowFirstStart = FromTitle;

TEST_F(SlowFirstStart, ShowsTheFilm) {
    const SlowAnswers answers(serverOptions);
    RestartServer();
    Launch();
    ASSERT_TRUE(WaitUntil([] { return AssetbundleManager::Instance().IsDownloading(); }));
    answers.Take(4);
    EXPECT_TRUE(answers.Until([] {
        const auto film = GameObject::FindComponent<StreamingVideo>();
        return film && film->HasEntered();
    }));
}

// A battery that Quillon still owes from a closed round is claimed on the way.
using SlowStart = OnTheMap;

TEST_F(SlowStart, DoesNotWaitForWhatAClosedRoundOwes) {
    const SlowAnswers answers(serverOptions);
    RestartServer();
    Approach();
    Server::Instance().userflag_update({}, EventHelper::Quillon::It().BackupKey(), "7_1", false);
    Launch();
    answers.Take(2.9);
    ASSERT_TRUE(answers.Until(IsLive, 60));
    EXPECT_LE(Time::real, 20);
    answers.Take(0);
    StartGame();
    EXPECT_EQ(std::ranges::count(Paths(), "quillon/reward"), 1);
}

// The device has the calendar of the day on which they left.
using StartWithoutNetwork = OnTheMap;

TEST_F(StartWithoutNetwork, AfterMonthsBringsTheEventsWithTheNetwork) {
    ServeEvents(R"([{"id": 18, "event_id": 18, "repeat": {"every": 14, "from": 0, "days": 14}}])");
    HavePlayed(12, FIRST_MISSION);
    const auto hasEvent = [] { return !Statics::Instance().permanent_event.IsEmpty(); };
    Device::SetNetworkStatus("NOT_CONNECTED");
    StartGame();
    ASSERT_TRUE(WaitUntil(IsLive));
    ASSERT_FALSE(hasEvent());

    Device::SetNetworkStatus("WIFI");
    EXPECT_TRUE(WaitUntil(hasEvent, 60));
}

}  // namespace
