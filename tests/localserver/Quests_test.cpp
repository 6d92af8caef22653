/*
 * Plays the daily card draws and the lamp quests against the local server while moving the clock.
 * The rounds are numbered from 7, and the race_id of a call picks one; the tests open an event
 * with "taro" or "quillon" before they draw cards, ask for quests or add points. The server keeps
 * what a player has in a round, so the tests repeat calls, restart it or jump between rounds and
 * compare the replies, items and cash with those from before.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "Online.h"
#include "WireClient.h"
#include "engine/values/Text.h"
#include "localserver/Database.h"

namespace {

class DailyEvents : public Online {
protected:
    void Begin(int event, int days) {
        ServeRounds({event}, days);
        anna.LogIn();
        anna.Upload("1012:1:0:200:200:0;", R"({"stage_info": {"current_stage": "20"}})");
    }
    // Speaks for round 7 whatever the clock says; a test that needs another round has to call
    // `anna` itself.
    Json Call(const std::string& path, WireClient::Arguments arguments = {}) {
        arguments.emplace_back("race_id", "7");
        return anna.Call(path, arguments);
    }
    int Cash() { return anna.Call("userattr")["user_attr"]["cash"].AsInt(); }

    WireClient anna{"anna"};
};

}  // namespace

TEST_F(DailyEvents, ACardADayAndFiveBringALastGift) {
    Begin(37, 6);
    const Json first = Call("taro", {{"tz_offset", "-10"}});
    EXPECT_EQ(first["taro_card_set"].Count(), 6);
    // The order within the reply counts. A missing taro_info would give npos, the greatest
    // position, and fail as well.
    EXPECT_LT(first.Write().find("taro_info"), first.Write().find("taro_card_set"));

    // Gathers ids over the days, so a card drawn earlier counts once and the size grows by new
    // cards alone.
    std::set<std::string> drawn;
    const auto draw = [&] {
        for (const auto& [id, card] : Call("taro/drawcard")["taro_card_set"].Members())
            if (!card["received_date"].View().empty()) drawn.emplace(id);
        return drawn.size();
    };
    EXPECT_EQ(draw(), 1u);
    const std::string owned = anna.Call("item").Write() + anna.Call("userattr").Write();
    // At her offset of -10 these hours lead from past two to past eleven of one day; by Seoul's
    // time they would cross midnight and allow a second card.
    Later(TimeSpan(9, 0, 0));  // past nine in the evening in Greenwich, still morning where she lives
    EXPECT_EQ(draw(), 1u);
    EXPECT_EQ(anna.Call("item").Write() + anna.Call("userattr").Write(), owned);
    for (std::size_t day = 2; day <= 5; ++day) {
        // Asked before the day's draw, with one to four cards in hand, so nothing is due yet.
        EXPECT_EQ(Call("taro/getfinalreward")["reward_list"].Count(), 0);
        Later(TimeSpan::FromDays(1));
        EXPECT_EQ(draw(), day);
    }
    const Json gift = Call("taro/getfinalreward");
    EXPECT_EQ(gift["reward_list"][0]["item_ids"].View(), gift["taro_info"]["taro_final_reward"].View());
    const std::string after = anna.Call("item").Write() + anna.Call("userattr").Write();
    // The reply is repeated word for word, but items and cash stay as the first gift left them.
    EXPECT_EQ(Call("taro/getfinalreward").Write(), gift.Write());
    EXPECT_EQ(anna.Call("item").Write() + anna.Call("userattr").Write(), after);
}

TEST_F(DailyEvents, PayForTheLastRoundWhileTheNextOneRuns) {
    ServeRounds({37, 38}, 5, 2);
    anna.LogIn();
    anna.Upload("1012:1:0:200:200:0;", R"({"stage_info": {"current_stage": "20"}})");
    const auto call = [&](const char* path, int round, WireClient::Arguments arguments = {}) {
        arguments.emplace_back("race_id", std::to_string(round));
        return anna.Call(path, arguments);
    };
    call("taro", 7);
    call("quillon", 7);
    EXPECT_EQ(call("quillon/getquest", 7, {{"method", "tuto1"}, {"event_ids", ""}})["quest_info"]["id"].AsInt(), 10001);
    // Five draws in round 7 earn its gift, and the five days lead the clock into round 8.
    for (int day = 1; day <= 5; ++day) {
        call("taro/drawcard", 7);
        Later(TimeSpan::FromDays(1));
    }
    EXPECT_EQ(call("taro", 8)["taro_info"]["race_id"].AsInt(), 8);
    EXPECT_EQ(call("quillon", 8)["quest_info"]["id"].AsInt(), 0);

    // Points still count for round 7, cut from 5000 to the goal, but this reply leaves the quest
    // out, so it is read with "quillon" afterwards.
    const Json points = call("quillon/addpoint", 7, {{"point", "5000"}});
    EXPECT_FALSE(points.Has("quest_info")) << "the game has the new round's";
    const Json quest = call("quillon", 7)["quest_info"];
    EXPECT_EQ(quest["point"].AsInt(), quest["goal"].AsInt());
    call("quillon/questclear", 7);
    EXPECT_TRUE(call("quillon", 7)["quest_info"]["quest_reward"].AsBool());

    const Json gift = call("taro/getfinalreward", 7);
    EXPECT_EQ(gift["reward_list"].Count(), 1);
    EXPECT_FALSE(gift.Has("taro_info"));
    const int cash = Cash();
    EXPECT_EQ(call("taro/getfinalreward", 7)["reward_list"].Write(), gift["reward_list"].Write());
    EXPECT_EQ(Cash(), cash);

    // One draw in round 8 must show one card, without the five of round 7, and the lamp is still
    // empty.
    call("taro/drawcard", 8);
    int drawn = 0;
    for (const auto& [id, card] : call("taro", 8)["taro_card_set"].Members())
        drawn += !card["received_date"].View().empty();
    EXPECT_EQ(drawn, 1);
    EXPECT_EQ(call("quillon", 8)["quillon_info"]["gauge"].AsInt(), 0);
}

// On Baker Island the fifth day has hours to go when the next round has begun in Seoul.
TEST_F(DailyEvents, ARoundDoesntBeginForWhoIsInTheNextOne) {
    ServeRounds({37}, 5, 2);
    // Changes the table as it stands after ServeRounds. The text has to match to the letter,
    // without a space after the colon, or the timer type stays 1.
    serverOptions.tables.Set("permanent_event", Text::Replace(serverOptions.tables.Get("permanent_event"),
                                                              R"("timer_type":1)", R"("timer_type":0)"));
    RestartServer();
    anna.LogIn();
    Later(TimeSpan::FromHours(5 * 24 - 5));
    const auto cards = [&](int round) { return anna.Call("taro", {{"race_id", std::to_string(round)}}); };
    EXPECT_EQ(cards(8)["taro_info"]["race_id"].AsInt(), 8);
    EXPECT_EQ(cards(7)["taro_info"].Count(), 0);
    EXPECT_GT(anna.Call("taro/drawcard", {{"race_id", "8"}})["taro_card_set"].Count(), 0);
}

// Else the game would offer cards of which none can be drawn.
TEST_F(DailyEvents, RoundsBeginAlsoWhenTheClockWasWeeksAhead) {
    ServeRounds({37}, 5, 3);
    anna.LogIn();
    const auto drawIn = [&](int round) {
        const WireClient::Arguments race{{"race_id", std::to_string(round)}};
        anna.Call("taro", race);
        int drawn = 0;
        for (const auto& [id, card] : anna.Call("taro/drawcard", race)["taro_card_set"].Members())
            drawn += !card["received_date"].View().empty();
        return drawn;
    };
    Later(TimeSpan::FromDays(11));
    EXPECT_EQ(drawIn(9), 1);
    // Day 11 lies in round 9, and ten days back is day 1, in round 7. Steps of five then lead to
    // days 6 and 11, so round 9 is played on the same day again and must still show one card.
    Later(TimeSpan::FromDays(-10));
    for (const int round : {7, 8, 9}) {
        EXPECT_EQ(drawIn(round), 1) << round;
        Later(TimeSpan::FromDays(5));
    }
}

// The days on which she plays, in this order. The rounds 7, 8 and 9 take five each.
class ClockThatJumps : public DailyEvents, public testing::WithParamInterface<std::vector<int>> {};
// With five days to a round, 0, 5, 0, 5 plays the rounds 7, 8, 7, 8. The last list returns to
// round 8 on day 5 after playing it on day 7.
INSTANTIATE_TEST_SUITE_P(Days, ClockThatJumps,
                         testing::Values(std::vector{0, 5, 0, 5}, std::vector{5, 0, 5}, std::vector{0, 10, 0, 5, 10},
                                         std::vector{0, 5, 10, 0, 5, 10}, std::vector{0, 7, 0, 5}));

TEST_P(ClockThatJumps, LeadsBackToWhatARoundHas) {
    ServeRounds({37, 38}, 5, 3);
    anna.LogIn();
    anna.Upload("1012:1:0:200:200:0;", R"({"stage_info": {"current_stage": "20"}})");
    int today = 0;
    std::map<int, int> visits;  // by the round
    for (const int day : GetParam()) {
        SCOPED_TRACE(day);
        Later(TimeSpan::FromDays(day - today));
        today = day;
        // What follows has to come from the server's storage, not from its memory.
        RestartServer();
        const int round = 7 + day / 5, visit = ++visits[round];
        const auto call = [&](const char* path, WireClient::Arguments arguments = {}) {
            arguments.emplace_back("race_id", std::to_string(round));
            return anna.Call(path, arguments);
        };
        const Json cards = call("taro")["taro_card_set"], drawn = call("taro/drawcard")["taro_card_set"];
        EXPECT_EQ(drawn.Count(), 6);
        // The draw changes the cards on the first visit to a round; a later visit must find them
        // as they were left.
        EXPECT_EQ(drawn.Write() != cards.Write(), visit == 1) << cards.Write() << drawn.Write();

        call("quillon");
        // The quest is asked for once and gets one point per visit, so a second visit reads 2 only
        // if quest and points were kept.
        if (visit == 1) call("quillon/getquest", {{"method", "tuto2"}, {"event_ids", ""}});
        EXPECT_EQ(call("quillon/addpoint", {{"point", "1"}})["quest_info"]["point"].AsInt(), visit);
    }
}

TEST_F(DailyEvents, WhatAnOlderVersionHasKeptOfTheLastRoundIsThere) {
    ServeRounds({37}, 5, 2);
    anna.LogIn();
    Call("taro");
    const std::string drawn = Call("taro/drawcard")["taro_card_set"].Write();
    Later(TimeSpan::FromDays(5));
    anna.Call("taro", {{"race_id", "8"}});
    // Round 8 has been opened, so round 7 is the previous one when its collections get the other
    // prefix. Back on its first day, the draw must return the cards kept under that name.
    Local::Database(serverOptions.database, false)
        .Run("UPDATE records SET collection = REPLACE(collection, 'round_7_', 'last_')");
    Later(TimeSpan::FromDays(-5));
    EXPECT_EQ(Call("taro/drawcard")["taro_card_set"].Write(), drawn);
}

TEST_F(DailyEvents, QuestsChargeTheLampAndAFullOnePaysOnce) {
    Begin(38, 4);
    EXPECT_EQ(Call("quillon")["quest_info"]["id"].AsInt(), 0);
    const auto ask = [&](const char* method) {
        return Call("quillon/getquest", {{"method", method}, {"event_ids", "p:18"}})["quest_info"];
    };
    EXPECT_EQ(ask("tuto1")["id"].AsInt(), 10001);
    EXPECT_EQ(ask("tuto2")["id"].AsInt(), 10002);
    EXPECT_EQ(ask("none")["id"].AsInt(), 10002);  // she has one

    // Negative points are ignored, and a quest short of its goal doesn't charge the lamp.
    EXPECT_EQ(Call("quillon/addpoint", {{"point", "-5"}})["quest_info"]["point"].AsInt(), 0);
    EXPECT_EQ(Call("quillon/questclear")["quillon_info"]["gauge"].AsInt(), 0);
    // Follows the lamp: a quest adds its tier up to 5, so 4 and a tier of 3 make 5. The bound on
    // `quests` ends the loop should nothing be added.
    int gauge = 0;
    for (int quests = 0; gauge < 5; ++quests) {
        ASSERT_LT(quests, 6);
        EXPECT_EQ(Call("quillon/reward")["quillon_info"]["gauge"].AsInt(), gauge);
        const int goal = Call("quillon")["quest_info"]["goal"].AsInt();
        EXPECT_EQ(Call("quillon/addpoint", {{"point", "5000"}})["quest_info"]["point"].AsInt(), goal);
        const int tier = Call("quillon")["quest_info"]["tier"].AsInt();
        // Clearing twice must give the same gauge, which is why `gauge` is raised after this loop.
        for (int time = 0; time < 2; ++time)
            EXPECT_EQ(Call("quillon/questclear")["quillon_info"]["gauge"].AsInt(), std::min(gauge + tier, 5));
        gauge = std::min(gauge + tier, 5);
        ask("none");
    }
    const Json prize = Call("quillon/reward");
    EXPECT_EQ(prize["quillon_info"]["gauge"].AsInt(), 0);
    EXPECT_EQ(prize["reward_list"][0]["reason"].View(), "quillon/quest_reward");
    const int cash = Cash();
    EXPECT_EQ(Call("quillon/reward")["reward_list"].Write(), prize["reward_list"].Write());
    EXPECT_EQ(Cash(), cash);
}

TEST_F(DailyEvents, AQuestCanBeChangedForCash) {
    Begin(38, 4);
    Call("quillon");
    const auto ask = [&](const char* method) {
        return Call("quillon/getquest", {{"method", method}, {"event_ids", ""}})["quest_info"]["id"].AsInt();
    };
    // The first quest is free; the change costs 50 of the 200 coins from Begin.
    const int first = ask("none"), second = ask("cash");
    EXPECT_NE(first, second);
    EXPECT_EQ(Cash(), 150);
    Later(TimeSpan(0, 0, 10));
    EXPECT_NE(ask("cash"), second) << "she doesn't like that one either";
    EXPECT_EQ(Cash(), 100);
    // The round is over: she still has a quest and can earn points for it, but the request for a
    // change costs nothing.
    Later(TimeSpan::FromDays(4));
    EXPECT_NE(ask("cash"), 0);  // too late
    EXPECT_EQ(Cash(), 100);
    EXPECT_EQ(Call("quillon/addpoint", {{"point", "1"}})["quest_info"]["point"].AsInt(), 1) << "earned in time";
}
