/*
 * Plays runs of the tube event against the local server and checks what it counts, charges and
 * pays out. The fixture serves small tables, logs in one player with 500 cash and enters round 7.
 * Tests start a run, hand the game_key of that reply to the end of the run, and compare replies
 * and cash. Later moves the clock, on which free runs, prices and box limits depend.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Online.h"
#include "WireClient.h"

namespace {

class ServedTube : public Online {
protected:
    ServedTube() {
        serverOptions.tables.Set("tube_reward", R"([{"id": 1, "items": "1:0:20", "limit": 3, "limit_group": 1},
                                                    {"id": 2, "items": "3:20003:1", "limit": 1, "limit_group": 2}])");
        serverOptions.tables.Set("tube_final_reward", R"([{"id": 1, "tier": 5, "rank": 1, "item_ids": "1:0:200"}])");
        serverOptions.tables.Set("diru1_tube_tier", R"([{"id": 4, "tier": 4, "ratio": "30,20"},
                                                        {"id": 5, "tier": 5, "ratio": "40,0"}])");
        ServeRounds({32}, 4);
        anna.LogIn();
        anna.Upload("1012:1:0:500:500:0;");
        Call("");
    }

    // Adds round 7 to the arguments, so calls for other rounds have to go through anna.Call.
    Json Call(const std::string& path, WireClient::Arguments arguments = {}) {
        arguments.emplace_back("race_id", "7");
        return anna.Call("tube" + path, arguments);
    }
    Json Start(const char* method) { return Call("/startgame", {{"method", method}}); }
    Json End(const std::string& key, int likes, const std::string& items = "") {
        return Call("/endgame", {{"key", key}, {"count", std::to_string(likes)}, {"items", items}});
    }
    // Gives the best result of the round, not that of this run: after a run of 120, Play(80) still
    // gives 120.
    int Play(int likes, const char* method = "cash") {
        return End(Start(method)["tube_user_info"]["game_key"].AsText(), likes)["tube_info"]["cnt"].AsInt();
    }
    int Cash() { return anna.Call("userattr")["user_attr"]["cash"].AsInt(); }

    WireClient anna{"anna"};
};

}  // namespace

TEST_F(ServedTube, ARunCountsOnceAndTheBestOneStays) {
    const std::string key = Start("tuto")["tube_user_info"]["game_key"].AsText();
    // An item without a row in tube_reward isn't paid: 1:0:20 brings 20 cash and 1:0:9999 nothing,
    // so 500 becomes 520.
    Json over = End(key, 120, "1:0:20,3:20003:1,1:0:9999");
    EXPECT_TRUE(over["tube_user_info"]["is_tutorial_complete"].AsBool());
    EXPECT_FALSE(over["tube_user_info"]["first_item_received"].AsBool());
    EXPECT_EQ(over["tube_user_info"]["game_started"].View(), "");
    EXPECT_EQ(Cash(), 520);

    over = End(key, 900, "1:0:20");  // its reply was lost
    // The key is used up, so the 900 likes are ignored and the first result comes again.
    EXPECT_EQ(over["tube_info"]["cnt"].AsInt(), 120);
    EXPECT_EQ(over["reward_list"][0]["item_ids"].View(), "1:0:20,3:20003:1");
    EXPECT_EQ(over["reward_list"][0]["reason"].View(), "reward/tubeingame");
    EXPECT_EQ(Cash(), 520);

    EXPECT_EQ(Play(80, "none"), 120);
    Later(TimeSpan(0, 2, 0));
    // Two minutes after the free run a paid one costs 100; after 31 minutes it is 50, as a test
    // below shows.
    EXPECT_EQ(Play(130), 130);
    EXPECT_EQ(Cash(), 520 - 100);
}

TEST_F(ServedTube, TheResultsOfRunsThatWereBrokenOffMayComeLate) {
    const auto start = [&] {
        Later(TimeSpan::FromMinutes(5));
        return Start("tuto")["tube_user_info"]["game_key"].AsText();
    };
    const std::string first = start(), second = start(), third = start();
    // Sent twice with one key, the result raises the number of runs once.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(End(second, 70)["tube_user_info"]["cnt"].AsInt(), 1);
    const std::string last = start();
    EXPECT_EQ(End(first, 60)["tube_user_info"]["cnt"].AsInt(), 2);
    EXPECT_EQ(End(third, 50)["tube_user_info"]["cnt"].AsInt(), 3);
    const Json over = End(last, 40);
    EXPECT_EQ(over["tube_user_info"]["cnt"].AsInt(), 4);
    // In tube_info cnt is the best result, here that of the second run; in tube_user_info it is
    // the number of finished runs.
    EXPECT_EQ(over["tube_info"]["cnt"].AsInt(), 70);
}

TEST_F(ServedTube, AnAdvertsRunLeavesTheFreeOne) {
    Play(10, "advertise");
    Play(10, "none");
    Play(10, "advertise");
    EXPECT_EQ(Start("none")["error"]["code"].AsInt(), 9004);
    Later(TimeSpan(0, 59, 0));
    Play(10, "advertise");
    Later(TimeSpan(0, 2, 0));
    // 61 minutes have passed since the free run but only 2 since the last advert's, so the
    // advert's run didn't restart the wait.
    EXPECT_FALSE(Start("none")["error"]);
}

TEST_F(ServedTube, RunsAreFreeAfterAPauseAndCheaperBefore) {
    Play(10, "none");
    EXPECT_EQ(Start("none")["error"]["code"].AsInt(), 9004);
    Later(TimeSpan(0, 31, 0));
    for (int time = 0; time < 2; ++time) Start("cash");  // the second asks for a lost reply
    EXPECT_EQ(Cash(), 450);
    // Continuing gets dearer each time: 450 falls to 400, then to 300.
    for (int price : {50, 100}) {
        const int before = Cash();
        anna.Call("tube/continue");
        EXPECT_EQ(Cash(), before - price);
    }
    Later(TimeSpan(1, 0, 1));
    EXPECT_FALSE(Start("none")["error"]);

    Later(TimeSpan(-9, 0, 0));  // the machine's clock was ahead, and is set right
    Call("");
    // The last free run now lies 9 hours ahead, and still almost 8 after this step. A wait
    // reckoned from it wouldn't be over.
    Later(TimeSpan(1, 0, 1));
    EXPECT_FALSE(Start("none")["error"]);
}

TEST_F(ServedTube, BoxesHoldNoMoreThanTheirLimit) {
    const auto gain = [&](const std::string& items) {
        const int before = Cash();
        // An advert's run costs no cash, so the difference comes from the boxes alone.
        End(Start("advertise")["tube_user_info"]["game_key"].AsText(), 1, items);
        return Cash() - before;
    };
    EXPECT_EQ(gain("1:0:20,1:0:20"), 40);
    EXPECT_EQ(gain("1:0:20,1:0:20"), 20);  // three a day
    anna.Call("tube/resetlimit");
    EXPECT_EQ(gain("1:0:20,1:0:20"), 40);
    // Two of the three boxes are used up again, so without a new day only 20 would come.
    Later(TimeSpan::FromDays(1));
    EXPECT_EQ(gain("1:0:20,1:0:20"), 40);
}

TEST_F(ServedTube, ThePlaceDecidesOnTheNextTier) {
    EXPECT_EQ(Call("")["tube_tier_info"]["tier"].AsInt(), 5);
    EXPECT_EQ(Call("/group")["tube_info_set"].Count(), 20);
    const std::string last = Start("none")["tube_user_info"]["game_key"].AsText();
    Later(TimeSpan::FromDays(4));
    EXPECT_EQ(End(last, 10'000)["tube_info"]["cnt"].AsInt(), 10'000) << "the network was gone that evening";
    Order("tube/reward", {Fault::LOSE_REPLY});
    // The reward is paid although its reply is lost. Asking again must not pay twice: 700 cash,
    // not 900.
    EXPECT_FALSE(Call("/reward", {{"rank", "1"}}));
    const Json reply = Call("/reward", {{"rank", "1"}});
    EXPECT_EQ(reply["tube_info"]["rank"].AsInt(), 1);
    EXPECT_EQ(reply["tube_info"]["tier"].AsInt(), 5);
    EXPECT_EQ(reply["tube_tier_info"]["tier"].AsInt(), 4);
    EXPECT_EQ(reply["reward_list"][0]["reason"].View(), "reward/tube");
    EXPECT_EQ(Cash(), 500 + 200);

    // A result that nobody looks at counts all the same.
    ServeTable("permanent_event", R"([{"id": 1, "event_id": 32, "subevent_id": 8, "enabled": 1, "timer_type": 1,
                                       "start_date": "2026-01-09 00:00:00", "end_date": "2026-01-10 23:59:59"},
                                      {"id": 2, "event_id": 32, "subevent_id": 9, "enabled": 1, "timer_type": 1,
                                       "start_date": "2026-01-12 00:00:00", "end_date": "2026-01-13 23:59:59"}])");
    const auto enter = [&](const char* round) { return anna.Call("tube", {{"race_id", round}})["tube_info"]; };
    EXPECT_EQ(enter("8")["tier"].AsInt(), 4);
    const std::string key =
        anna.Call("tube/startgame", {{"race_id", "8"}, {"method", "none"}})["tube_user_info"]["game_key"].AsText();
    anna.Call("tube/endgame", {{"race_id", "8"}, {"key", key}, {"count", "10000"}, {"items", ""}});
    // Leads from either day of round 8 into round 9: from the 9th to the 12th, or from the 10th to
    // the 13th.
    Later(TimeSpan::FromDays(3));
    EXPECT_EQ(enter("9")["tier"].AsInt(), 3);
}
