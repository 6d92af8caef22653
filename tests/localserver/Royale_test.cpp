/*
 * Plays a team race of two days on the local server. Points go first towards a player's own goal;
 * completing it brings the player into a team, and points sent with "addcnt" then count for the
 * team, whose rank decides on the reward after the end. The constructor logs both players in and
 * opens their private records, which the helpers build on. Cash is compared before and after to
 * show that repeated requests don't pay twice.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Online.h"
#include "WireClient.h"

namespace {

class ServedRoyale : public Online {
protected:
    ServedRoyale() {
        serverOptions.tables.Set("systems", R"([{"key": "heart_max", "value": "5"},
                                  {"key": "royale_personal_mission_goal", "value": "1000"},
                                  {"key": "royale_reward_time", "value": "48"}])");
        // The group's coins go by the rank of the team, the leader's 200 come on top, and the 50
        // are for reaching one's own goal.
        serverOptions.tables.Set("royale_reward",
                                 R"([{"id": 1, "rank": 1, "reward_type": "group", "item_ids": "1:0:300,3:3002:1"},
                                     {"id": 2, "rank": 2, "reward_type": "group", "item_ids": "1:0:180"},
                                     {"id": 3, "rank": 0, "reward_type": "leader", "item_ids": "1:0:200,3:3003:1"},
                                     {"id": 4, "rank": 0, "reward_type": "private", "item_ids": "1:0:50"}])");
        ServeRounds({30}, 2);
        for (WireClient* player : {&anna, &bert}) {
            player->LogIn();
            Call(*player, "privateinfo");
        }
    }

    static Json Call(WireClient& player, const std::string& path, WireClient::Arguments arguments = {}) {
        arguments.emplace_back("race_id", "7");
        return player.Call("royale/" + path, arguments);
    }
    // As the end of a stage does it.
    static Json Shine(WireClient& player, const char* path, int points) {
        // This books coins too, so a test has to read the cash it compares with after its calls to
        // Shine.
        player.Upload("1012:1:0:10:10:0;");
        return Call(player, path, {{"cnt", std::to_string(points)}});
    }
    static void JoinTeam(WireClient& player) {
        // Exactly the goal set in the table; with fewer points the next call would let nobody in.
        Shine(player, "addprivatecnt", 1000);
        Call(player, "completeprivatemission");
    }
    static int Cash(WireClient& player) { return player.Call("userattr")["user_attr"]["cash"].AsInt(); }

    WireClient anna{"anna"}, bert{"bert"};
};

}  // namespace

TEST_F(ServedRoyale, ReachingHisOwnGoalBringsAPlayerIntoTheTeam) {
    const Json tooEarly = Call(anna, "completeprivatemission");
    EXPECT_FALSE(tooEarly["royale_race_info"].IsObject());
    // Has keeps a missing list from passing for an empty one.
    EXPECT_TRUE(tooEarly.Has("reward_list") && tooEarly["reward_list"].Count() == 0);
    Shine(anna, "addprivatecnt", 600);
    EXPECT_EQ(Call(anna, "privateinfo")["royale_private_info"]["cnt"].AsInt(), 600);
    EXPECT_FALSE(Call(anna, "info")["royale_race_info"].IsObject());
    EXPECT_EQ(Call(anna, "group")["royale_section_info_set"].Count(), 0);

    // Now 600 + 600 pass the goal of 1000.
    Shine(anna, "addprivatecnt", 600);
    const int cash = Cash(anna);
    for (int time = 0; time < 2; ++time) {
        const Json done = Call(anna, "completeprivatemission");
        EXPECT_EQ(done["royale_private_info"]["is_complete"].View(), "1");
        EXPECT_EQ(done["royale_race_info"]["user_id"].View(), anna.userId);
        EXPECT_EQ(done["user_attr"]["cash"].AsInt(), cash + 50);
    }
    // The team's count starts from 0, without the 1200 private points.
    EXPECT_EQ(Shine(anna, "addcnt", 300)["royale_race_info"]["cnt"].AsInt(), 300);
}

TEST_F(ServedRoyale, FourTeamsCompeteAndTheLeaderOfTheBestGetsMore) {
    JoinTeam(anna);
    JoinTeam(bert);
    Shine(anna, "addcnt", 50'000);
    Shine(bert, "addcnt", 20'000);

    const Json group = Call(anna, "group");
    EXPECT_EQ(group["royale_race_info_set"].Count(), 6);  // both, and four neighbours
    ASSERT_EQ(group["royale_section_info_set"].Count(), 4);
    // Her own record tells the number of the team, so the test needn't know it. The sum may exceed
    // 50,000 + 20,000 if others are in the team.
    const Json mine = Call(anna, "info")["royale_race_info"];
    const Json team = group["royale_section_info_set"][mine["group_id"].View()];
    EXPECT_EQ(team["user_id"].View(), anna.userId);
    EXPECT_GE(team["total_cnt"].AsInt(), 70'000);

    Later(TimeSpan::FromDays(2));
    EXPECT_EQ(Shine(bert, "addcnt", 500)["royale_race_info"]["cnt"].AsInt(), 20'500) << "of the last evening";
    const int before[] = {Cash(anna), Cash(bert)};
    // The first reply gets lost, so she asks again, and 300 + 200 show that she was paid once.
    // Bert's rank 2 is his place among the players; his team is first, hence 300 and not 180.
    Order("royale/reward", {Fault::LOSE_REPLY});
    EXPECT_FALSE(Call(anna, "reward"));
    EXPECT_EQ(Call(anna, "reward")["royale_race_info"]["rank"].AsInt(), 1);
    EXPECT_EQ(Call(bert, "reward")["royale_race_info"]["rank"].AsInt(), 2);
    EXPECT_EQ(Cash(anna), before[0] + 300 + 200);
    EXPECT_EQ(Cash(bert), before[1] + 300);

    // This puts Bert ahead of Anna's 50,000 after his reward was fetched. The leader's share then
    // reaches him as a single letter, without another for the group's share he has had.
    EXPECT_EQ(Shine(bert, "addcnt", 90'000)["royale_race_info"]["cnt"].AsInt(), 110'500) << "from another device";
    Later(TimeSpan::FromDays(10));
    std::vector<std::string> letters;
    for (const auto& [id, letter] : bert.Call("message/list", {{"reset_stat", "False"}})["message_set"].Members())
        if (letter["m_type"].AsInt() == 51) letters.push_back(letter["msg_text"].AsText());
    EXPECT_THAT(letters, testing::ElementsAre("LAZER_ROYALE_LEADER_REWARD"));
}

TEST_F(ServedRoyale, ATeamsSumIsCutToWhatTheGameCanRead) {
    // Two players with 2,147,483,647 each would make 4,294,967,294. AsLong reads the sum, so that
    // one beyond 32 bits would show.
    for (WireClient* player : {&anna, &bert}) {
        JoinTeam(*player);
        Shine(*player, "addcnt", INT32_MAX);
    }
    EXPECT_EQ(Call(anna, "group")["royale_section_info_set"]["1"]["total_cnt"].AsLong(), INT32_MAX);
}

TEST_F(ServedRoyale, HeartsForTheTeamGoOutOnceADay) {
    JoinTeam(anna);
    JoinTeam(bert);
    const auto waiting = [](WireClient& player) {
        return player.Call("message/stat")["message_stat"]["total_cnt"].AsInt();
    };
    const int before[] = {waiting(anna), waiting(bert)};
    EXPECT_GT(Call(anna, "sendheart")["royale_private_info"]["send_heart_time"].AsLong(), 0);
    // The second sending must add nothing, or Bert's count would rise by 2.
    Call(anna, "sendheart");
    EXPECT_EQ(waiting(anna), before[0] + 1);  // from a neighbour
    EXPECT_EQ(waiting(bert), before[1] + 1);
}
