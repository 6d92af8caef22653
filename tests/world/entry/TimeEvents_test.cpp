#include <atomic>
#include <memory>

#include "account/QorVXP.h"
#include "engine/objects/MessageBroker.h"
#include "events/TimeEventManager.h"
#include "events/hero/Hero.h"
#include "events/punch/Punch.h"
#include "events/quillon/Quillon.h"
#include "stage/InGame.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameStarter.h"
#include "tools/journey/Sight.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "world/OnTheMap.h"
#include "world/hud/TopCoinUI.h"
#include "world/hud/banners/UIBannerBase.h"

namespace {

class TimeEvents : public OnTheMap {
protected:
    // Lets the game's clock and the date run on together.
    static void Minutes(int count) { Frames(count * 6, 10); }

    static bool HasBanner(ServerStatics::EWorldBannerId id) {
        const auto banners = GameObject::FindComponents<UIBannerBase>();
        return std::ranges::any_of(banners, [id](const auto& banner) { return banner->BannerId == id; });
    }
};

}  // namespace

TEST_F(TimeEvents, EdgesFireOnceInTheOrderOfTheirTimes) {
    Arrive();
    TimeEventManager& clock = TimeEventManager::Instance();
    std::string fired;
    clock.Callback = [&](const std::string& type, int id, TimeEventManager::EState state) {
        fired += (state == TimeEventManager::EState::START ? "+" : "-") + std::to_string(id);
        if (id == 2) clock.RemoveEvent(type, 3);
    };
    const auto in = [now = ServerModel::Instance().localServerTime()](int minutes) {
        return now + TimeSpan::FromSeconds(60 * minutes);
    };
    clock.AddEvent("events", 1, in(-1), in(4));
    EXPECT_EQ(fired, "+1");
    clock.AddEvent("events", 2, in(4), in(4));
    clock.AddEvent("events", 3, in(2), in(6));
    clock.AddEvent("permanent_event", 3, in(7), in(8));
    Minutes(3);
    EXPECT_EQ(fired, "+1+3");
    Minutes(7);
    EXPECT_EQ(fired, "+1+3-1+2-2+3-3");
}

// The sale has no offer in the shop, so each of its edges only tells the coins' balloon to stay away.
TEST_F(TimeEvents, TheMapWakesForAnEventOnEachDay) {
    ServeEvents(R"([{"id": 1, "event_id": 9, "timer_type": 1, "start": "13:00", "end": "14:00", "ui_out": "14:00"}])");
    Arrive();
    int edges = 0;
    MessageBroker::Subscribe<TopCoinUI::MessageEventBanner>(*WorldMapManager::Instance(), [&](auto&) { ++edges; });
    WorldMapManager::Instance()->OnResponseTimeEvent("events", 9, TimeEventManager::EState::START);
    Minutes(55);
    EXPECT_EQ(edges, 0);
    Minutes(10);
    EXPECT_EQ(edges, 1);
    Minutes(60);
    EXPECT_EQ(edges, 2);
    Frames(25 * 6, 600);  // an hour to spare: the reply to midnight's call comes a frame late, and sets the clock back
    EXPECT_EQ(edges, 4);
}

// Its banner, its bookmark and all else ask the event for its rounds.
TEST_F(TimeEvents, AnEventThatBeginsWhileThePlayerIsOnTheMapHasItsRound) {
    ServeEvents(R"([{"id": 1, "event_id": 18, "start": "13:00", "end": "14:00", "ui_out": "14:00"},
                    {"id": 2, "event_id": 21, "start_date": "2026-01-06 00:00:00"}])");
    Arrive();
    const auto runs = [](const EventHelper::EventBase& event) { return !event.Running().empty(); };
    EXPECT_FALSE(runs(EventHelper::Punch::It()));
    Minutes(65);
    EXPECT_TRUE(runs(EventHelper::Punch::It()));
    EXPECT_FALSE(runs(EventHelper::Hero::It()));
    Frames(12, 3600);
    EXPECT_TRUE(runs(EventHelper::Hero::It()));
    AllowMissing("WorldMapBanner_");
}

TEST_F(TimeEvents, AnEventThatRunsTwiceADayIsNoticedTwiceAndOneThatRunsAlreadyEnds) {
    ServeEvents(R"([{"id": 1, "event_id": 9, "start": "13:00", "end": "14:00", "ui_out": "14:00"},
                    {"id": 2, "event_id": 9, "start": "15:00", "end": "16:00", "ui_out": "16:00"},
                    {"id": 3, "event_id": 10, "start": "11:00", "end": "17:00", "ui_out": "17:00"}])");
    Arrive();
    int edges = 0;
    MessageBroker::Subscribe<TopCoinUI::MessageEventBanner>(*WorldMapManager::Instance(), [&](auto&) { ++edges; });
    for (const int expected : {1, 2, 3, 4, 5}) {
        Minutes(expected == 1 ? 65 : 60);
        EXPECT_EQ(edges, expected);
    }
}

// The map is left open, first in Seoul and then on the American west coast.
TEST_F(TimeEvents, AnEventInUtcBeginsAndEndsOnTimeInAnyZone) {
    ServeEvents(R"([{"id": 1, "event_id": 18, "timer_type": 1, "start_date": "2026-01-06", "end_date": "2026-01-07"},
                    {"id": 2, "event_id": 21, "timer_type": 1, "start_date": "2026-01-07"},
                    {"id": 3, "event_id": 38, "timer_type": 1, "end_date": "2026-01-06"}])");
    Arrive();
    const struct {
        int zone;
        const EventHelper::EventBase &begins, &ends;
        ServerStatics::EWorldBannerId banner;
    } NIGHTS[] = {
        {9, EventHelper::Punch::It(), EventHelper::Quillon::It(), ServerStatics::EWorldBannerId::BANNER_ID_PUNCH},
        {-8, EventHelper::Hero::It(), EventHelper::Punch::It(), ServerStatics::EWorldBannerId::BANNER_ID_HERO}};
    const auto runs = [](const EventHelper::EventBase& event) { return !event.Running().empty(); };
    for (const auto& [zone, begins, ends, banner] : NIGHTS) {
        SCOPED_TRACE(zone);
        QorVXP::SetGLOBAL_TIME_OFFSET(zone);
        WorldMapManager::Instance()->ResetTimeEvent();
        const DateTime midnight = DateTime::UtcNow().Date().AddDays(1);
        while (DateTime::UtcNow().AddMinutes(10) < midnight) Frames(1, 300);
        EXPECT_TRUE(runs(ends));
        EXPECT_FALSE(runs(begins) || HasBanner(banner));
        Minutes(15);
        EXPECT_FALSE(runs(ends));
        EXPECT_TRUE(runs(begins));
        EXPECT_TRUE(HasBanner(banner));
    }
    AllowMissing("WorldMapBanner_");
}

TEST_F(TimeEvents, AnEventForEverHasItsBanner) {
    ServeEvents(R"([{"id": 1, "event_id": 18, "end_date": "2099-01-01"}])");
    Arrive();
    Wait(3);
    EXPECT_TRUE(HasBanner(ServerStatics::EWorldBannerId::BANNER_ID_PUNCH));
}

TEST_F(TimeEvents, WhatComesDueWhileTheComputerSleepsIsNoticedOnWaking) {
    ServeEvents(R"([{"id": 1, "event_id": 9, "start": "13:00", "end": "14:00", "ui_out": "14:00"}])");
    Arrive();
    int edges = 0;
    MessageBroker::Subscribe<TopCoinUI::MessageEventBanner>(*WorldMapManager::Instance(), [&](auto&) { ++edges; });
    const std::pair<int, int> sleeps[] = {{65, 1}, {60, 2}, {11 * 60, 2}, {12 * 60, 3}};  // minutes, edges by then
    for (const auto& [minutes, expected] : sleeps) {
        Later(TimeSpan::FromMinutes(minutes));
        Wait(2);
        EXPECT_EQ(edges, expected) << minutes;
    }
}

// The balloon over the coins and the community's banner don't look at the clock by themselves.
TEST_F(TimeEvents, WhatEndsWhileTheMapCannotLookIsGoneWhenItDoes) {
    if (WantsPictures()) OpenWindow();
    ServeRows("payment", R"([{"id": 101, "sub_market": "google", "category": 1, "event_id": 101, "bonus_type": 1}])");
    ServeRows("worldmap_banner", R"([{"id": 100, "side": 1, "order": 1}, {"id": 22, "side": 1, "order": 2}])");
    ServeEvents(R"([{"id": 1, "event_id": 9, "subevent_id": 101, "start": "13:00", "end": "14:00", "ui_out": "14:00"},
                    {"id": 2, "event_id": 100, "start": "13:00", "end": "14:00", "ui_out": "14:00"}])");
    Arrive();
    const auto signs = [] {
        const auto balloon = GameObject::FindComponent<TopCoinUI>()->transform->Find("Balloon");
        return std::pair(balloon->gameObject->IsActive(),
                         HasBanner(ServerStatics::EWorldBannerId::BANNER_ID_COMMUNITY));
    };
    const auto sleepUntil = [](int hour) {
        const DateTime now = DateTime::UtcNow(), today = now.Date().AddHours(hour);
        Later((today > now ? today : today.AddDays(1)) - now);
        Wait(2);
    };
    for (const bool isInStage : {false, true}) {
        SCOPED_TRACE(isInStage ? "in a stage" : "asleep");
        sleepUntil(13);
        EXPECT_EQ(signs(), std::pair(true, true));
        Picture(isInStage ? "offers_before_stage" : "offers_before_sleep");
        if (isInStage) {
            InGameStarter::Start("STAGE_12", 1);
            ASSERT_TRUE(WaitUntil([] { return InGame::isInitialized && !LoadingManager::Instance().IsShowing(); }));
            sleepUntil(15);
            InGameController::Instance().Flow()->MoveToWorldMap(false, true);
            ASSERT_TRUE(WaitUntil(IsLive));
            Wait(1);  // the bars are coming
        } else {
            sleepUntil(1);
        }
        EXPECT_EQ(signs(), std::pair(false, false));
        Picture(isInStage ? "offers_after_stage" : "offers_after_sleep");
    }
}

// There are two of them, which show the same balloon over the coins.
TEST_F(TimeEvents, TheBalloonOfASaleStaysWhenOnlyTheOtherEnds) {
    ServeRows("payment", R"([{"id": 101, "sub_market": "google", "category": 1, "event_id": 101, "bonus_type": 1},
                             {"id": 102, "sub_market": "google", "category": 1, "event_id": 102, "bonus_type": 1}])");
    ServeEvents(R"([{"id": 1, "event_id": 9, "subevent_id": 101, "start": "13:00", "end": "14:00", "ui_out": "14:00"},
                    {"id": 2, "event_id": 10, "subevent_id": 102, "start": "13:00", "end": "15:00", "ui_out": "15:00"},
                    {"id": 3, "event_id": 9, "subevent_id": 101, "start": "14:30", "end": "16:00", "ui_out": "16:00"}])");
    Arrive();
    const auto balloon = GameObject::FindComponent<TopCoinUI>()->transform->Find("Balloon");
    std::string hours;
    for (int hour = 12; hour < 17; ++hour, Minutes(60)) hours += balloon->gameObject->IsActive() ? "+" : "-";
    EXPECT_EQ(hours, "-+++-");
}

// Whoever opens the lid in the morning has no network for a while. Nobody has asked for anything.
TEST_F(TimeEvents, TheNewDaysAdvertsComeUnseenWhenTheNetworkDoes) {
    Arrive();
    const auto requests = [this] { return std::ranges::count(Paths(), "batch"); };
    const auto before = requests();
    for (int failure = 0; failure < 2; ++failure) Order("batch", {Fault::DROP});
    Later(TimeSpan::FromHours(20));
    EXPECT_TRUE(WaitUntil([&] {
        EXPECT_TRUE(PopupManager::Instance().hasNoPopup() && !SimpleLoading::IsShowing()) << Sight::Describe();
        return requests() == before + 3;
    }));
    Wait(60);
    EXPECT_EQ(requests(), before + 3);
    EXPECT_TRUE(IsLive());
}

// It is a morning then, and the server has failed since midnight.
TEST_F(TimeEvents, TheDaysAdvertsComeWhenTheLidOpens) {
    Arrive();
    const auto requests = [this] { return std::ranges::count(Paths(), "batch"); };
    const auto before = requests();
    for (int failure = 0; failure < 6; ++failure) Order("batch", {Fault::STATUS, 503});
    Later(TimeSpan::FromHours(13));
    ASSERT_TRUE(WaitUntil([&] { return requests() == before + 6; }, 120));
    Wait(1);
    Later(TimeSpan::FromHours(7));
    EXPECT_TRUE(WaitUntil([&] { return requests() == before + 7; }, 5));
}

// On the morning after, the lid opens without a network for some seconds. That says nothing of the server.
TEST_F(TimeEvents, AServerThatFailsOnTheNewDayIsAskedLessAndLess) {
    const auto weather = std::make_shared<std::atomic<int>>(-1);  // a Fault, or a server that answers
    serverOptions.misfortune = [weather](const auto&) {
        return *weather < 0 ? std::nullopt : std::optional(Fault{Fault::EKind(weather->load()), 503});
    };
    RestartServer();
    Arrive();
    const auto requests = [this] { return Paths().size(); };
    const auto before = requests();
    *weather = Fault::STATUS;
    Later(TimeSpan::FromHours(20));
    Minutes(60);
    EXPECT_LT(requests() - before, 45) << "in an hour";

    *weather = Fault::DROP;
    Later(TimeSpan::FromHours(20));
    Wait(5);
    *weather = -1;
    const auto calendars = [this] { return std::ranges::count(Paths(), "init/session"); };
    const auto asked = calendars();
    EXPECT_TRUE(WaitUntil([&] { return calendars() > asked; }, 40));
}
