/*
 * Runs the map through midnight in four time zones and checks that daily things end and come again
 * at the right moment. The fixture sets the process's zone before the game comes up, then brings
 * the player to the map with no popup left. GoTo stops shortly before a midnight of whichever
 * clock it is given, and Minutes carries the game over it frame by frame. One test follows the
 * day's card and the free coins' sign, the other all the entries that OnceADay visits.
 */
#include <ctime>
#include <map>

#include "account/QorVXP.h"
#include "data/DailyRecords.h"
#include "data/OnceADay.h"
#include "engine/objects/MessageBroker.h"
#include "events/taro/Taro.h"
#include "shop/TargetedOfferManager.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "world/OnTheMap.h"
#include "world/hud/TopCoinUI.h"

namespace {

struct Zone {
    const char* name;
    int hours;
    // Lets the test framework print a failing parameter by its offset instead of its raw bytes.
    friend std::ostream& operator<<(std::ostream& out, const Zone& zone) { return out << zone.hours; }
};

// A player who leaves the map open from five minutes before midnight to five minutes after it.
class OpenAtMidnight : public OnTheMap, public testing::WithParamInterface<Zone> {
protected:
    OpenAtMidnight() {
        SetZone(GetParam().name);
        ServeRows("targeted_offer", "[]");
        ServeEvents(R"([{"id": 1, "event_id": 37, "subevent_id": 7}])");
    }
    ~OpenAtMidnight() override { SetZone("UTC"); }

    static void SetZone(const char* name) {
        setenv("TZ", name, 1);
        // The C library keeps the zone it has read, so a new TZ counts for certain only after
        // tzset.
        tzset();
    }
    // Past the popup of the cards.
    void ComeToTheMap() {
        Approach();
        ASSERT_TRUE(WaitUntil([] {
            const auto top = PopupManager::Instance().topPopup();
            if (top && top->IsOpened() && !top->IsAnimating()) top->OnAndroidBackbutton();
            return IsLive() && !top;
        }));
        // Proves that the game has taken up the zone; otherwise the midnights below would be those
        // of another clock.
        ASSERT_EQ(QorVXP::GLOBAL_TIME_OFFSET(), GetParam().hours);
    }
    static ServerModel& Player() { return ServerModel::Instance(); }

    // Each step lets the game's clock and the date run on together.
    static void GoTo(DateTime now, double minutesPastMidnight) {
        // From 10:00 with -5 the goal is 23:55, so 13:55 hours are left: the clock jumps to
        // 23:54:50 and ten frames of one second do the rest.
        const TimeSpan left = now.Date().AddDays(1).AddMinutes(minutesPastMidnight) - now;
        Later(left - TimeSpan::FromSeconds(10));
        Frames(10, 1);
    }
    static void Minutes(int count) { Frames(count * 6, 10); }
};

}  // namespace

// POSIX counts zones westward, so the sign in the name is the reverse of the offset: "<+09>-9" is
// nine hours ahead of UTC.
INSTANTIATE_TEST_SUITE_P(Zones, OpenAtMidnight,
                         testing::Values(Zone{"<+09>-9", 9}, Zone{"UTC", 0}, Zone{"<-05>5", -5}, Zone{"<-08>8", -8}));

TEST_P(OpenAtMidnight, YesterdaysCardGoesAndTheFreeCoinsCallAtTheirOwnMidnight) {
    ComeToTheMap();
    using EventHelper::Taro;
    GoTo(Player().localServerTime(), -5);
    Player().taro_info = std::make_shared<ServerDatas::TaroInfo>();
    Player().taro_info->time_zone = std::to_string(GetParam().hours);
    ReceiveDailyRecords();
    Taro::It().CheckTodayCardID();
    EXPECT_EQ(Taro::It().GetTodayCardID(), Taro::CardID::HEART);
    Minutes(10);
    EXPECT_EQ(Taro::It().GetTodayCardID(), Taro::CardID::None);
    EXPECT_EQ(Taro::It().GetYesterdayCardID(), Taro::CardID::HEART);

    // Starts as true, so that the EXPECT_FALSE below holds only if a message has really come.
    bool calls = true;
    MessageBroker::Subscribe<TopCoinUI::MessageNewOffer>(*WorldMapManager::Instance(),
                                                         [&](const auto& sign) { calls = sign.hasNewOffer; });
    GoTo(Player().serverTime(), -5);
    ReceiveDailyRecords();
    WorldMapManager::Instance()->SetADs();
    EXPECT_FALSE(calls);
    Minutes(10);
    EXPECT_TRUE(calls);
}

// Each is taken five minutes before the midnight of the player, and then of the server.
TEST_P(OpenAtMidnight, WhatComesOnceADayComesAgainOnTheNextDayOfItsClock) {
    ComeToTheMap();
    Player().taro_info = std::make_shared<ServerDatas::TaroInfo>();
    Player().taro_info->time_zone = std::to_string(GetParam().hours);
    for (const auto now : {OnceADay::OfThePlayer, OnceADay::OfTheServer}) {
        GoTo(now(), -5);
        ReceiveDailyRecords();
        std::map<std::string, DateTime> days;
        OnceADay::VisitAll([&](const OnceADay& one) {
            if (!one.HasCome()) one.Note();
            EXPECT_TRUE(one.HasCome()) << one.Key();
            days[one.Key()] = one.Now().Date();
        });
        EXPECT_GT(days.size(), 10u);
        Minutes(10);
        int turned = 0;
        OnceADay::VisitAll([&](const OnceADay& one) {
            // An entry whose own clock has passed midnight must be open again, and one whose clock
            // has not must still count as come. The day noted before the midnight tells them
            // apart.
            const bool isNextDay = one.Now().Date() > days[one.Key()];
            turned += isNextDay;
            EXPECT_EQ(one.HasCome(), !isNextDay) << one.Key();
        });
        EXPECT_GT(turned, 0);
    }
}
