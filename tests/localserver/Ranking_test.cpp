/*
 * Plays one ranking season on the local server with two players. A level is cleared by a batch
 * that reports the points and the clearing together; the record then holds the points and the next
 * level, the lists order the players by points, and the final reward follows from the rank once
 * the season is over. The tests repeat requests and expect the same answer without a second
 * booking.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Online.h"
#include "WireClient.h"

namespace {

class ServedRanking : public Online {
protected:
    ServedRanking() {
        // Level 1 has no reward of its own and level 2 brings 50 coins. At the end rank 1 gets 750
        // coins, and the ranks after it up to 3 get 500.
        serverOptions.tables.Set("ranking_stage", R"([{"id": 0, "stage": 0, "type": 999, "stage_id": "3-3"},
                                                      {"id": 1, "stage": 1, "type": 999, "stage_id": "3-3"},
                                                      {"id": 2, "stage": 2, "type": 101, "item_ids": "1:0:50"}])");
        serverOptions.tables.Set("ranking_final_reward", R"([{"id": 1, "limit": 1, "item_ids": "1:0:750,3:3002:1"},
                                                             {"id": 2, "limit": 3, "item_ids": "1:0:500"}])");
        ServeRounds({13}, 12);
        anna.LogIn();
        bert.LogIn();
    }

    static Json Call(WireClient& player, const std::string& path, WireClient::Arguments arguments = {}) {
        arguments.emplace_back("season", "7");
        return player.Call("ranking" + path, arguments);
    }
    static Json Record(WireClient& player) { return Call(player, "")["ranking"]; }
    // The points of the batch count only if the clearing does: level 1 sent twice leaves 10
    // points, not 20. The level has 64 bits so that a test can send INT64_MAX.
    static Json Clear(WireClient& player, std::int64_t level, int points) {
        const std::string season = "7", stage = std::to_string(level);
        return player.Batch(
            {{"ranking/update/point", {{"season", season}, {"point", std::to_string(points)}}},
             {"ranking/stageclear",
              {{"season", season}, {"stage", stage}, {"cash", "5"}, {"not_offer_heart_reward", "True"}}}});
    }
    static int Cash(WireClient& player) { return player.Call("userattr")["user_attr"]["cash"].AsInt(); }

    WireClient anna{"anna"}, bert{"bert"};
};

}  // namespace

TEST_F(ServedRanking, LevelsAreClearedInOrderAndOnce) {
    EXPECT_FALSE(Record(anna).IsObject());
    Clear(anna, 2, 10);  // she isn't there yet
    EXPECT_FALSE(Record(anna).IsObject());

    for (int time = 0; time < 2; ++time) {
        const Json reply = Clear(anna, 1, 10);
        EXPECT_EQ(reply["ranking"]["point"].AsInt(), 10);
        EXPECT_EQ(reply["ranking"]["stage"].AsInt(), 2);
        EXPECT_EQ(reply["reward_list"].Count(), 0);
        EXPECT_EQ(Cash(anna), 5);
    }
    // 5 coins from level 1, 5 from this one and the reward of 50 make 60. The second reply names
    // the reward again, but the cash stays at 60.
    for (int time = 0; time < 2; ++time) {
        const Json reply =
            Call(anna, "/stageclear", {{"stage", "2"}, {"cash", "5"}, {"not_offer_heart_reward", "True"}});
        EXPECT_EQ(reply["ranking"]["point"].AsInt(), 10);
        EXPECT_EQ(reply["reward_list"][0]["item_ids"].View(), "1:0:50");
        EXPECT_EQ(reply["reward_list"][0]["reason"].View(), "ranking_stage");
        EXPECT_EQ(reply["user_attr"]["cash"].AsInt(), 60);
    }
    EXPECT_EQ(Clear(anna, INT64_MAX, 10)["ranking"]["stage"].AsInt(), 3) << "a forged level";
}

TEST_F(ServedRanking, EverybodyIsInOneListAndTheBestAreRewarded) {
    Clear(anna, 1, 9000);
    Clear(bert, 1, 8000);
    // Ranks 1 and 2, and of 24 to 40 the three up to 26.
    const Json list =
        Call(anna, "/list", {{"start1", "1"}, {"end1", "2"}, {"start2", "24"}, {"end2", "40"}})["ranking_list"];
    ASSERT_EQ(list.Count(), 2 + 3);  // there are 26
    EXPECT_EQ(list[0]["user_id"].View(), anna.userId);
    EXPECT_EQ(list[1]["user_id"].View(), bert.userId);
    for (const Json line : list.Items()) EXPECT_FALSE(line["updated"].View().empty());
    // The unknown id 999 gets no line. Both sides are written by Json, so spaces don't matter, but
    // the order of the fields does.
    EXPECT_EQ(Call(anna, "/friend/list", {{"friend_ids", bert.userId + ",999"}})["friend_ranking_list"].Write(),
              Json::Parse(R"([{"user_id": ")" + bert.userId + R"(", "rank": 2}])").Write());

    EXPECT_EQ(Call(anna, "/getfinalreward")["reward_list"].Count(), 0);  // too early
    Later(TimeSpan::FromDays(12));
    EXPECT_EQ(Clear(anna, 2, 500)["ranking"]["point"].AsInt(), 9500) << "cleared on the last evening";
    // Read after the late clearing, which brings 5 coins itself.
    const int cash = Cash(anna);
    for (int time = 0; time < 2; ++time) {
        const Json reply = Call(anna, "/getfinalreward");
        EXPECT_EQ(reply["ranking"]["final_reward"].AsInt(), 1);
        EXPECT_EQ(reply["reward_list"][0]["reason"].View(), "ranking_final");
        EXPECT_EQ(reply["user_attr"]["cash"].AsInt(), cash + 750);
    }
    // Even after the reward, 9500 + 500 points are recorded and 5 coins booked, but the 750 don't
    // come again.
    EXPECT_EQ(Clear(anna, 3, 500)["ranking"]["point"].AsInt(), 10'000) << "from another device";
    EXPECT_EQ(Cash(anna), cash + 750 + 5);
    const Json seasons = Call(bert, "/previous", {{"season_start", "2"}, {"season_end", "7"}})["season_rank_set"];
    // Seasons 2 to 6 are left out rather than sent as empty entries.
    EXPECT_EQ(seasons.Count(), 1);
    EXPECT_EQ(seasons["7"]["rank"].AsInt(), 2);
}
