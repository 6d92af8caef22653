/*
 * Runs the clocks of timed items against a local server: a player is launched, gets items by
 * purchase or from an event, and is moved through time, after which the checkers are asked what
 * still runs. Tests with events serve their table before the launch and find the requests for
 * gifts in the server's journal. Each test starts on a Monday at noon, and the expected hours are
 * counted from there. Time that is bought or given is added to what the player still has, so many
 * expectations are sums.
 */
#include "RunningClocks.h"
#include "Setting.h"
#include "data/model/clocks/InfinityItemChecker.h"
#include "data/model/clocks/TamsinSupportChecker.h"
#include "data/model/records/Item.h"
#include "engine/objects/MessageBroker.h"
#include "ui/SimpleLoading.h"
#include "world/hud/TopHeartUI.h"

class TimedItems : public RunningClocks {
protected:
    // Counted from Monday noon, 6 days and 11 hours lead to Sunday 23:00.
    static constexpr TimeSpan UNTIL_SUNDAY_NIGHT{6 * 24 + 11, 0, 0};  // an hour before the next gifts

    static InfinityHeartChecker& Endless() { return *Model().infinityHeartChecker; }
    static InfinityItemChecker& Items() { return *Model().InfinityItemChecker; }
    static bool TamsinHelps() { return Model().TamsinSupportChecker->IsPlaying(); }
    static void Buy(const char* items) { Offline().GrantAll(1004, items); }

    // Endless hearts, Tamsin and the first booster for everybody, on Mondays. A test begins on one, at noon.
    void ServeGifts() {
        // Called before Launch, so that the game knows the three events from its start. One number
        // is both id and event_id, so a row can be told by either.
        Json rows = Json::Array();
        for (const int event : {4, 7, 27}) {
            Json row = Json::Parse(R"({"event_name": "HEART", "repeat": {"every": 7, "from": 0, "days": 1}})");
            rows.Add(row.Set("id", event).Set("event_id", event));
        }
        ServeTable("permanent_event", rows.WriteCompact());
    }
    // Counts from the start of the test, also across Kill and a second Launch, so a later check
    // needs the running total or an earlier count.
    int GiftRequests() const { return int(std::ranges::count(Paths(), "item/addbyevent")); }
    // Asks sixty times in twenty frames. A checker that sent a request for each question would
    // show up in GiftRequests.
    static void AskOften() {
        for (int i = 0; i < 20; ++i, Frames(1)) Endless().IsPlaying(), TamsinHelps(), Items().IsActive(3001);
    }
};

TEST_F(TimedItems, StartAndEnd) {
    Launch();
    Object display;
    int changes = 0;
    // Adds one only when the call finds the hearts endless, so a call about their end leaves the
    // count alone.
    Endless().Callback.Add(display, [&](InfinityHeartChecker& hearts) { changes += hearts.IsPlaying(); });
    EXPECT_FALSE(Endless().IsPlaying() || TamsinHelps() || Items().HasPassiveItems());

    Buy("3:20003:1,3:30002:1,3:30023:1,3:13001:1,3:11002:1,3:50001:1");
    EXPECT_GT(changes, 0);
    EXPECT_NEAR(Endless().GetLeftTime().TotalMinutes(), 30, 0.1);
    EXPECT_TRUE(Items().IsActive(3002));
    EXPECT_FALSE(Items().IsActive(3001) || Items().IsActive(3011));
    EXPECT_EQ(Items().GetActiveSpecialBlockItems(), (std::vector{11001, 13001}));
    EXPECT_EQ(Items().GetSeasonalDecoCountScale(), 2);

    Buy("3:20001:1");  // another hour on top
    Pull();
    Pass(31);
    // 30 and 60 minutes make 90, of which 31 have passed.
    EXPECT_NEAR(Endless().GetLeftTime().TotalMinutes(), 59, 0.1);
    EXPECT_TRUE(TamsinHelps());
    // 13001 and the doubled decorations have ended within these 31 minutes, while 11001 goes on.
    EXPECT_EQ(Items().GetActiveSpecialBlockItems(), std::vector{11001});
    EXPECT_EQ(Items().GetSeasonalDecoCountScale(), 1);

    // Now 91 minutes have passed, one more than the hearts had. The passive 3002 outlasts them,
    // but is over by minute 121.
    Pass(60);
    EXPECT_FALSE(Endless().IsPlaying() || TamsinHelps() || Items().HasActiveSpecialBlockItems());
    EXPECT_TRUE(Items().HasPassiveItems());
    Pass(30);
    EXPECT_FALSE(Items().HasPassiveItems() || Items().IsActive(3002));
}

TEST_F(TimedItems, RunForTwoDaysAtMost) {
    Launch();
    Buy("3:20001:1");
    // More than 48 hours left count as no time at all: with 172799 seconds the hearts are endless,
    // with 172801 they are not.
    for (const auto& [seconds, runs] :
         {std::pair(0, false), {1, true}, {48 * 3600 - 1, true}, {48 * 3600 + 1, false}}) {
        const double end = Model().serverTime().AddSeconds(seconds).UnixMilliseconds();
        Model().item_set.Get("20001")->SetExpireTime(std::floor(end));
        // The time was written straight into the record, so the change is announced by hand before
        // the checker is asked.
        Model().Dispatch("item_set");
        EXPECT_EQ(Endless().IsPlaying(), runs) << seconds;
    }
}

TEST_F(TimedItems, AnEventGivesThemOnce) {
    ServeGifts();
    Object display;
    TopHeartUI::ShowEventBanner banner;
    // Subscribed before the launch, so that a banner shown while the game starts is not missed.
    MessageBroker::Subscribe<TopHeartUI::ShowEventBanner>(display, [&](const auto& message) { banner = message; });
    Launch();
    AskOften();
    Drain();
    EXPECT_EQ(GiftRequests(), 3);
    EXPECT_FALSE(SimpleLoading::IsShowing());
    // A gift lasts until its day ends: from noon to midnight, 12 hours.
    EXPECT_NEAR(Endless().GetLeftTime().TotalHours(), 12, 0.1);
    EXPECT_TRUE(TamsinHelps() && Items().IsActive(3001) && Endless().IsEventPlaying());
    EXPECT_EQ(banner.eventStart + " " + banner.msg, "start Hearts");

    // Leads to Tuesday 00:01, just after the event's day.
    Pass(12 * 60 + 1);
    EXPECT_FALSE(Endless().IsPlaying() || TamsinHelps() || Items().IsActive(3001) || Endless().IsEventPlaying());
    EXPECT_EQ(banner.eventStart, "end");
    EXPECT_EQ(GiftRequests(), 3);

    // Leads to Monday 00:01, where each of the three events gives once more: 3 + 3 requests.
    Pass(6 * 24 * 60);  // the next Monday
    AskOften();
    Drain();
    EXPECT_EQ(GiftRequests(), 6);
    EXPECT_TRUE(Endless().IsPlaying());
}

// The longer one takes over all the time, and comes first from then on.
TEST_F(TimedItems, AnEventsGiftStaysGivenWhenAnotherOfItsKindHasCome) {
    ServeGifts();
    Launch();
    AskOften();
    Drain();
    // Adds two hours to the twelve of the gift.
    Buy("3:20002:1");
    Upload();
    const int gifts = GiftRequests();
    const double hours = Endless().GetLeftTime().TotalHours();
    Kill();
    // The new start has to learn from the uploaded data that the gifts were given, or it would ask
    // for them again.
    Launch();
    AskOften();
    Drain();
    EXPECT_EQ(GiftRequests(), gifts);
    EXPECT_NEAR(Endless().GetLeftTime().TotalHours(), hours, 0.1);

    // Repeats the request for the hearts with 20002 in place of 20001 and the same event. The
    // request is counted, but no time is added: what was given is known by the event, not by the
    // item.
    for (const auto& [path, arguments] : gameServer->Journal())  // as a game asks that doesn't know the first one
        if (arguments.Get("item_id") == "20001")
            Calls().item_addByEvent({}, "20002", *Text::ParseLong(arguments.Get("permanent_event_id")), 0, false);
    Drain();
    EXPECT_GT(GiftRequests(), gifts);
    EXPECT_NEAR(Endless().GetLeftTime().TotalHours(), hours, 0.1);
}

TEST_F(TimedItems, AGiftThatFailedIsAskedForAgainAfterAPause) {
    ServeGifts();
    Later(UNTIL_SUNDAY_NIGHT);
    Launch();
    Buy("3:20002:1");
    Upload();
    Pass(61);
    // Ordered before the checker is asked, since that question sends the request which has to
    // fail.
    Order("item/addbyevent", {Fault::STATUS, 503});
    Endless().UpdateData(false);
    Press("BTN_close");
    Drain();
    ExpectLog(ELog::WARNING, "503");
    // These questions fall into the pause after the failure, so the count stays at one.
    for (int i = 0; i < 5; ++i, Frames(1)) Endless().UpdateData(false);
    EXPECT_EQ(GiftRequests(), 1);
    EXPECT_FALSE(SimpleLoading::IsShowing());

    Pass(1);
    Endless().UpdateData(false);
    Drain();
    EXPECT_EQ(LastArguments("item/addbyevent").Get("item_id"), "30011");  // the reply has woken the others
    // It is 00:02: of the two hours bought at 23:00, 58 minutes are left, and the gift adds the 23
    // hours and 58 minutes until midnight.
    EXPECT_NEAR(Endless().GetLeftTime().TotalHours(), 24.9, 0.2);
}

TEST_F(TimedItems, WithoutANetworkTheGiftStretchesWhatThePlayerHas) {
    ServeGifts();
    Later(UNTIL_SUNDAY_NIGHT);
    Launch();
    Buy("3:20002:1");
    Device::SetNetworkStatus("NOT_CONNECTED");
    Pass(90);
    Endless().UpdateData(false);
    // At 00:30 half an hour of the purchase is left, and the day has 23.5 more. Tamsin stays away,
    // as the player has no time of hers that could be stretched.
    EXPECT_NEAR(Endless().GetLeftTime().TotalHours(), 0.5 + 23.5, 0.1);
    EXPECT_FALSE(TamsinHelps());
    EXPECT_EQ(GiftRequests(), 0);
}

TEST_F(TimedItems, WithoutANetworkAGiftInUtcEndsInUtc) {
    ServeGifts();
    Later(UNTIL_SUNDAY_NIGHT);
    Launch();
    Buy("3:20002:1");
    Device::SetNetworkStatus("NOT_CONNECTED");
    Pass(90);
    // Neither zone moves the end of the gift. The second round also shows that asking again does
    // not add the day twice.
    for (const int zone : {9, -8}) {
        QorVXP::SetGLOBAL_TIME_OFFSET(zone);
        Endless().UpdateData(false);
        EXPECT_NEAR(Endless().GetLeftTime().TotalHours(), 0.5 + 23.5, 0.1) << zone;
    }
}

TEST_F(TimedItems, SpecialBlocksFollowTheSetting) {
    EXPECT_EQ(Items().GetInfinitySpecialBlockTypes({12001, 20001, 13001}), (std::vector{109, 109, 103}));

    // The first entry for 11001 counts, x is passed over, and a negative count gives no block.
    // 14001 is not named and gives one, so 3 + 0 + 1 make four.
    UseSetting("ingame_infinity_special_block_each_count", "11001:3,11001:1,x,12001:-1");
    Items().Clear();
    const auto types = Items().GetInfinitySpecialBlockTypes({11001, 12001, 14001});
    ASSERT_EQ(types.size(), 4u);
    // A block of 11001 may be 101 or 102, so only their sum is fixed.
    EXPECT_EQ(std::ranges::count(types, 101) + std::ranges::count(types, 102), 3);
    EXPECT_EQ(types.back(), 108);
}
