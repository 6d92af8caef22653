/*
 * Checks the rewards that the device hands out by itself while there is no server: the roulette,
 * Wendel's hidden finds and the campaigns' claims. The tables written by a test decide what can be
 * won. The goods then show up in the offline log, and `answers` tells which claims were let
 * through. What was claimed is remembered in the flag HVN_REWARD_HISTORY, a list of round and
 * reward id, and several tests compare that text as a whole.
 */
#include <gmock/gmock.h>

#include <map>
#include <set>

#include "Changes.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/WendelReward.h"
#include "data/model/records/events/RouletteReward.h"
#include "data/model/records/messages/RewardInfo.h"

namespace {

using testing::ElementsAre;
using OfflineRewardsTest = Changes;

// The rate is a weight among the rewards whose event_id is the wheel's number. Wheel 5 has by far
// the largest rate, yet must not be drawn while 4 stands before it.
TEST_F(OfflineRewardsTest, TheRouletteDrawsByWeightFromTheFirstWheel) {
    Table("roulette_reward", R"([{"id": 1, "event_id": 4, "rate": 10, "item_ids": "1:0:5,5:0:1"},
        {"id": 2, "event_id": 4, "rate": 0, "item_ids": "1:0:6"}, {"id": 3, "event_id": 4, "rate": 30, "item_ids": "5:0:2"},
        {"id": 4, "event_id": 5, "rate": 999, "item_ids": "1:0:7"}])");
    const auto openWheels = [&](std::initializer_list<int> wheels) {
        Json rows = Json::Array();
        for (const int wheel : wheels)
            rows.Add(Json::Parse(R"({"event_id": 1, "week_days": "0,1,2,3,4,5,6", "checker": "true", "start": "00:00",
                "end": "00:00", "ui_out": "00:00", "start_date": "2026-01-01 00:00:00", "end_date": "2026-02-01 00:00:00"})")
                         .Set("id", wheel)
                         .Set("subevent_id", wheel));
        Table("permanent_event", rows.Write());
    };
    // Nothing is scheduled yet, so this is the first minus.
    server.roulette(note, 0, false);
    // Wheel 9 comes first and has no rewards. The draw fails instead of passing on to 4.
    openWheels({9, 4});
    server.roulette(note, 0, false);
    EXPECT_EQ(Saved(), "");

    openWheels({4, 5});
    server.roulette(note, 0, false);
    EXPECT_EQ(answers, "--+");
    // Either reward may come up here, and reward 1 consists of two goods and so of two entries.
    EXPECT_EQ(Saved(), model.roulette_reward->id == "1" ? "1015:1:0:105:5 1015:5:0:4:1" : "1015:5:0:5:2");

    std::map<std::string, int> wins;
    for (int i = 0; i < 200; ++i) {
        server.roulette({}, 0, false);
        ++wins[model.roulette_reward->item_ids];
    }
    // The reward with rate 0 never comes up.
    EXPECT_EQ(wins.size(), 2u);
    // 30 of the 40 in weights makes 150 of 200 draws. The margin of 20 is more than three standard
    // deviations, which are about 6 each.
    EXPECT_NEAR(wins["5:0:2"], 150, 20);
}

TEST_F(OfflineRewardsTest, WendelHidesAndGrantsOnceADay) {
    Table("systems", R"([{"key": "find_wendel_reward", "value": "8:0:1"}])");
    Table("wendel_hvn", R"([{"id": 1, "group": 2, "group_limit": 2, "item_ids": "1:0:1"},
        {"id": 2, "group": 1, "group_limit": 1, "item_ids": "1:0:2", "percentage": 2},
        {"id": 3, "group": 1, "group_limit": 1, "item_ids": "1:0:3"}, {"id": 4, "group": 2, "group_limit": 2, "item_ids": "1:0:4"},
        {"id": 5, "group": 2, "group_limit": 2, "item_ids": "1:0:5"}])");
    // The key of this row is what becomes the game's id.
    statics.wendel_level_hvn.Set(12, nullptr);
    const auto layOut = [&] {
        server.wendel_reward(note, false);
        std::vector<int> amounts;
        for (const auto& reward : model.wendel_reward_list) amounts.push_back(reward->rewardCount);
        return amounts;
    };
    // Group 2 has room for two and takes the amounts 1 and 4 but not 5. Group 1 has room for one
    // and takes row 3, not row 2.
    ASSERT_THAT(layOut(), ElementsAre(1, 4, 3));
    EXPECT_EQ(model.wendel_game_id, "12");

    // Rewards are granted in the order of this text, 3 and then 1, and the unknown 99 is passed
    // over. The star at the end of the log comes from find_wendel_reward.
    const std::string found = model.wendel_reward_list[2]->id + ",99," + model.wendel_reward_list[0]->id;
    server.wendel_receive_reward(note, found, true, false);
    EXPECT_TRUE(model.wendel_reward_list.empty());
    server.wendel_receive_reward(note, found, true, false);
    EXPECT_EQ(Saved(), "1016:1:0:103:3 1016:1:0:104:1 1016:8:0:6:1");
    // A layout on the same day succeeds but is empty.
    EXPECT_THAT(layOut(), ElementsAre());
    EXPECT_EQ(model.wendel_game_id, "");

    At("2026-01-06 12:00");
    EXPECT_EQ(layOut().size(), 3u);
    // Coming back without a find uses up the day as well.
    server.wendel_receive_reward(note, "", false, false);
    EXPECT_THAT(layOut(), ElementsAre());
    EXPECT_EQ(answers, "++-++++");
}

TEST_F(OfflineRewardsTest, NoTwoOfWendelsRewardsShareATile) {
    Json rows = Json::Array();
    for (int id = 0; id < 60; ++id)
        rows.Add(Json::Object().Set("id", id).Set("group_limit", 99).Set("item_ids", "1:0:1"));
    Table("wendel_hvn", rows.Write());
    server.wendel_reward({}, false);
    std::set<int> tiles;
    for (const auto& reward : model.wendel_reward_list) tiles.insert(std::stoi(reward->id));
    // The ids are the tiles. 54 different ones with 53 as the highest mean that 0 to 53 are taken
    // once each, and 6 of the 60 rows go without.
    EXPECT_EQ(tiles.size(), 54u);
    EXPECT_EQ(*tiles.rbegin(), 53);
    ExpectLog(ELog::ERROR, "more rewards than there are tiles");
}

// An arrival still pays for the last round when the next one has paid already.
TEST_F(OfflineRewardsTest, TheRoundsOfTheScheduleAreRememberedSideBySide) {
    Table("levelup_reward", R"([{"id": 3, "item_ids": "1:0:3"}])");
    Table("permanent_event",
          R"([{"id": 1, "event_id": 8, "subevent_id": 7}, {"id": 2, "event_id": 8, "subevent_id": 8}])");
    // Round 6 is paid but isn't in the schedule, so its mark is gone in the end. Rounds 7 and 8
    // are both scheduled and keep theirs, which is why their second claims fail.
    for (const char* round : {"PERMANENT_8_6", "PERMANENT_8_7", "PERMANENT_8_8", "PERMANENT_8_7", "PERMANENT_8_8"})
        server.wreward_reward(note, round, 3, "levelup_reward", false);
    EXPECT_EQ(answers, "+++--");
    EXPECT_EQ(UserFlagExtension::GetText("HVN_REWARD_HISTORY"), "PERMANENT_8_7_3,PERMANENT_8_8_3");
}

TEST_F(OfflineRewardsTest, ACampaignGrantsEachRewardOnceARound) {
    Table("levelup_reward", R"([{"id": 3, "item_ids": "1:0:3"}, {"id": 4, "item_ids": "1:0:4"}])");
    Table("valentine", R"([{"id": 1, "item_ids": "ROOF_PINK"}, {"id": 2, "item_ids": "8:0:1"}])");
    Table("skin_collect_reward", R"([{"id": 1, "item_ids": "5:0:1"}])");
    // When a_b_2 is claimed, the marks of the campaign's other rounds, a_b_1 and a_b_22, are
    // dropped, and that of c_d stays.
    server.userflag_update({}, "HVN_REWARD_HISTORY", "a_b_1_5,a_b_2_3,c_d_1_1,a_b_22_7", false);
    // 4 is granted once, 3 is marked already and 9 has no row: one plus and three minuses.
    for (const int id : {4, 4, 3, 9}) server.wreward_reward(note, "a_b_2", id, "levelup_reward", false);
    EXPECT_EQ(UserFlagExtension::GetText("HVN_REWARD_HISTORY"), "a_b_2_3,c_d_1_1,a_b_2_4");
    EXPECT_THAT(offline.GetHvnRewardsHistory("a_b_2"), ElementsAre("a_b_2_3", "a_b_2_4"));
    EXPECT_EQ(model.reward_info_set_set.Get("a_b_2").Get("4"), model.last_reward);
    EXPECT_EQ(model.last_reward->id, "4");

    // Reward 1 names a skin instead of goods. It succeeds and is marked, but has no entry in the
    // log.
    for (const int id : {1, 2}) server.wreward_reward(note, "v_v_1", id, "valentine", false);
    server.wreward_reward(note, "s_s_1", 1, "skin_collect_reward", false);
    // This one has no table here and still pays 2000 cash: 104 + 2000 = 2104.
    server.wreward_reward(note, "g_g_1", 1, "growth_reward", false);
    server.wreward_reward(note, "x_x_1", 1, "nothing", false);
    server.wreward_random_reward(note, "a_b_2", "levelup_reward", false);
    ExpectLog(ELog::ERROR, "개발되지 않음.");
    EXPECT_EQ(answers, "+---++++--");
    EXPECT_EQ(Saved(), "1017:1:0:104:4 1023:8:0:6:1 1024:5:0:4:1 1022:1:0:2104:2000");
    EXPECT_EQ(records["user_flag_set"]["HVN_REWARD_HISTORY"]["value"].AsText(),
              "a_b_2_3,c_d_1_1,a_b_2_4,v_v_1_1,v_v_1_2,s_s_1_1,g_g_1_1");

    // A mark belongs to "a" if it starts with "a_", and its id follows the last underscore. That
    // gives 1 and 2 here and leaves ab_3 out.
    server.userflag_update({}, "HVN_REWARD_HISTORY", "a_1,a_b_2,ab_3", false);
    server.wreward({}, "a", false);
    server.wreward({}, "v_v_1", false);
    EXPECT_EQ(model.reward_info_set_set.Get("a").Count(), 2);
    EXPECT_EQ(model.reward_info_set_set.Get("a").Get("2")->rv_date, "2026-01-05 12:00:00");
    EXPECT_TRUE(model.reward_info_set_set.Get("v_v_1").IsEmpty());
}

}  // namespace
