/*
 * Checks offers that give cash or goods without a store: the daily cash, targeted offers, free
 * products, the jukebox and the steps of a season offer. Each test serves the tables it needs,
 * calls Begin to note the cash at login, and then measures each call with Gain. Gain keeps the
 * last known cash in _cash, so its results are differences: a positive number for a gift, 0 for a
 * repeat and -1 for a refusal.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Online.h"
#include "WireClient.h"

namespace {

class ServedOffers : public Online {
protected:
    // Has to come before the first Gain, which would otherwise count the cash from the login as a
    // gift.
    void Begin() { _cash = anna.LogIn()["user_attr"]["cash"].AsInt(); }

    // The cash that a call gives, which its reply shows also when it was given earlier; -1 when a rule refuses it.
    int Gain(const std::string& path, WireClient::Arguments arguments = {}) {
        // Only the error 9004 counts as a refusal; any other fails the test.
        const Json reply = anna.Call(path, arguments);
        if (reply["error"]["code"].AsInt() == 9004) return -1;
        EXPECT_FALSE(reply["error"]) << reply.Write();
        // The cash is asked for in a call of its own, so that a reply which merely claims a gift
        // is found out. Replies of addtargetedofferinfo aren't compared.
        const int before = std::exchange(_cash, anna.Call("userattr")["user_attr"]["cash"].AsInt());
        if (path != "cashshop/addtargetedofferinfo") EXPECT_EQ(reply["user_attr"]["cash"].AsInt(), _cash) << path;
        return _cash - before;
    }
    // The round has the number 3, which the tests pass on as season or race_id, and ends as 8
    // January begins.
    void ServeRound(int eventId) {
        ServeTable("permanent_event", R"([{"id": 1, "subevent_id": 3, "enabled": 1, "timer_type": 1, "start_date":
            "2026-01-01 00:00:00", "end_date": "2026-01-08 00:00:00", "event_id": )" +
                                          std::to_string(eventId) + "}]");
    }

    WireClient anna{"anna"};

private:
    int _cash = 0;
};

// The clock starts at noon. 11:59 hours later it is 23:59 of the same day and there is nothing
// more; two minutes after that, at 00:01, the next cash is due, though only 12:01 hours have
// passed.
TEST_F(ServedOffers, TheDailyCashComesOnceInEachCalendarDay) {
    Begin();
    EXPECT_EQ(Gain("cashshop/getdailycash"), 40);
    Later(TimeSpan(11, 59, 0));
    EXPECT_EQ(Gain("cashshop/getdailycash"), 0);
    Later(TimeSpan(0, 2, 0));
    EXPECT_EQ(Gain("cashshop/getdailycash"), 40);
}

// The offer is open for two hours and is held for another 3600 seconds, three hours in all. Its
// cash needs the offer to be opened first, and opening it again within that time doesn't renew the
// cash.
TEST_F(ServedOffers, ATargetedOfferIsOpenedOnceAndHeldUntilItMayComeAgain) {
    ServeTable("targeted_offer", R"([{"id": 7, "payment_id_aos": 301, "event_time": "2:00:00", "respawn_time": 3600,
                                      "open_cash": 25}, {"id": 9999, "group": 9999}])");
    Begin();
    const WireClient::Arguments seven = {{"offer_id", "7"}};
    const auto held = [&] { return anna.Call("cashshop")["cashshop_targeted_offer_set"]; };
    EXPECT_EQ(Gain("cashshop/gettargetedoffercash", seven), -1);
    EXPECT_EQ(Gain("cashshop/addtargetedofferinfo", {{"offer_id", "9999"}}), -1);

    EXPECT_EQ(Gain("cashshop/addtargetedofferinfo", seven), 0);
    EXPECT_EQ(Gain("cashshop/gettargetedoffercash", seven), 25);
    EXPECT_EQ(Gain("cashshop/addtargetedofferinfo", seven), 0);
    EXPECT_EQ(Gain("cashshop/gettargetedoffercash", seven), 0);

    // At 2:30 the offer is over but still held as received, so the cash is refused rather than
    // answered with 0. At 3:01 it is no longer held.
    Later(TimeSpan(2, 30, 0));
    EXPECT_TRUE(held()["7"]["is_received"].AsBool());
    EXPECT_EQ(Gain("cashshop/gettargetedoffercash", seven), -1);
    Later(TimeSpan(0, 31, 0));
    EXPECT_EQ(held().Count(), 0);
}

// Type 4 is free and gives 70 + 5 = 75 cash along with its package; type 1 has to be paid for and
// is refused. The repeat adds neither cash nor goods nor another purchase to the statistics.
TEST_F(ServedOffers, OnlyAFreeProductIsGivenAndOnlyOnce) {
    ServeTable("payment", R"([{"id": 1, "type": 1, "count": 500},
                              {"id": 2, "type": 4, "count": 70, "count_bonus": 5, "item_package_id": 30011}])");
    Begin();
    EXPECT_EQ(Gain("wpayment/freeoffer", {{"item_id", "1"}}), -1);
    EXPECT_EQ(Gain("wpayment/freeoffer", {{"item_id", "2"}}), 75);
    EXPECT_EQ(Gain("wpayment/freeoffer", {{"item_id", "2"}}), 0);
    EXPECT_EQ(anna.Call("item")["item_set"]["3001"]["count"].AsInt(), 1);
    EXPECT_EQ(anna.Call("payment/payment/stat")["payment_stats_total_set"]["2"]["cnt"].AsInt(), 1);
}

// Part 1 is the gift of 60 cash, parts 2 and 3 come with the products 31 and 32, and part 4 can be
// taken once the other three are there.
TEST_F(ServedOffers, TheJukeboxIsPutTogetherFromAGiftAndTwoPurchases) {
    ServeRound(15);
    ServeTable("payment", R"([{"id": 31, "type": 4}, {"id": 32, "type": 4}])");  // bought without a store
    ServeTable("msg_special_offer", R"([{"id": 1, "season": 3, "free_item_ids": "1:0:60", "payment_id": "31,32/9",
                                         "daily_reward_times": 7}])");
    Begin();
    const auto take = [&](const char* part) {
        return Gain("wpayment/installjukebox", {{"season", "3"}, {"seq", part}});
    };
    const auto jukebox = [&] { return anna.Call("wpayment/jukebox", {{"season", "3"}})["jukebox"]; };
    // The second product is bought first, to show that parts may come in any order: it brings part
    // 3 while 1 and 2 are still missing.
    Gain("wpayment/freeoffer", {{"item_id", "32"}});
    EXPECT_EQ(jukebox()["seqs"].AsText(), "3");
    EXPECT_EQ(take("1"), 60);
    EXPECT_EQ(take("1"), 0);
    // Part 2 can't be taken without buying its product, nor part 4 before the set is complete.
    for (const char* part : {"2", "4"}) EXPECT_EQ(take(part), -1) << part;

    Gain("wpayment/freeoffer", {{"item_id", "31"}});
    for (int time = 0; time < 2; ++time) EXPECT_EQ(take("4"), 0);
    EXPECT_EQ(jukebox()["seqs"].AsText(), "1,2,3,4");
    // Seven daily rewards from 5 January on reach 12 January, past the end of the round itself.
    EXPECT_THAT(jukebox()["end_date"].AsText(), testing::StartsWith("2026-01-12"));
}

// A payment id of -1 marks a free step. Step 2 has a price and is refused.
TEST_F(ServedOffers, ASeasonOffersFreeStepsAreTakenOnceWhileItRuns) {
    ServeRound(44);
    ServeTable("season_offer", R"([
        {"id": 1, "offer_id": 1, "condition_val": 3, "payment_id_aos": -1, "item_ids": "1:0:30"},
        {"id": 2, "offer_id": 2, "condition_val": 3, "payment_id_aos": 301, "item_ids": "1:0:900"},
        {"id": 3, "offer_id": 3, "condition_val": 3, "payment_id_aos": -1, "item_ids": "1:0:50"}])");
    Begin();
    const auto take = [&](const char* step) {
        return Gain("seasonoffer/reward", {{"race_id", "3"}, {"offer_id", step}});
    };
    EXPECT_EQ(take("1"), 30);
    EXPECT_EQ(take("2"), -1);
    // Noon of 8 January, twelve hours after the round has ended. A step taken in time is still
    // answered as a repeat, with 0, whereas one that was missed is refused.
    Later(TimeSpan::FromDays(3));
    EXPECT_EQ(take("1"), 0);
    EXPECT_EQ(take("3"), -1);

    const Json steps = anna.Call("seasonoffer", {{"race_id", "3"}})["offer_reward_set"];
    EXPECT_TRUE(steps["1"]["purchased"].AsBool());
    EXPECT_EQ(steps["3"]["purchased"].AsText(), "False");
}

}  // namespace
