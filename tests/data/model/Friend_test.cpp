/*
 * Checks what a friend's record makes of the server's time and the static tables: when hearts can
 * be sent or requested again, whether the friend has been away, and which stage and rank count. At
 * moves the server's time with an empty reply, so the friend and the times noted on it stay.
 */
#include "data/model/records/Friend.h"

#include "data/Tables.h"
#include "data/statics/rewards/RankingFinalReward.h"

namespace {

using FriendTest = Tables;
using HeartStatus = ServerDatas::Friend::HeartStatus;

TEST_F(FriendTest, HeartsCoolDownAndCanBeTakenBack) {
    Table("systems",
          R"([{"key": "heart_send_interval", "value": "5"}, {"key": "heart_request_interval", "value": "9"}])");
    State(R"({"friend_set": {"p": {"user_id": "1", "user_data": {"sess_tm": "1579089600"}}}})");
    ServerDatas::Friend& pal = *model.friend_set.Get("p");
    // The interval is in minutes, so 5 gives 300 seconds. At 12:01:30 below, 90 of them have
    // passed and 210 are left.
    EXPECT_EQ(pal.GetTimeSpan_AvailableHeartSend().TotalSeconds(), 300);
    pal.SetSendHeartTime();
    EXPECT_EQ(pal.GetHeartStatus(), HeartStatus::Request);
    pal.SetHeartRequestTime();
    EXPECT_EQ(pal.GetHeartStatus(), HeartStatus::Waiting);
    pal.ReturnToRequestHeartTime();
    EXPECT_EQ(pal.GetClosenessPt(), 1);

    At("2020-01-15 12:01:30");
    EXPECT_EQ(pal.GetTimeSpan_AvailableHeartSend().TotalSeconds(), 210);
    At("2020-01-15 12:05:00");
    // Exactly 300 seconds after the heart was sent it isn't available yet; one second later it is.
    EXPECT_EQ(pal.GetHeartStatus(), HeartStatus::Request);
    // The friend's session time is 12:00:00, so 5 minutes have passed, and reaching the limit is
    // enough.
    EXPECT_TRUE(pal.CheckSleep(5));
    EXPECT_FALSE(pal.CheckSleep(6));
    EXPECT_FALSE(pal.IsSleepUser()) << "nobody sleeps while the server names no interval";
    At("2020-01-15 12:05:01");
    EXPECT_EQ(pal.GetHeartStatus(), HeartStatus::Send);
}

TEST_F(FriendTest, DataThatCannotBeReadIsEmpty) {
    State(R"({"friend_set": {"p": {"user_data": "?"}, "q": {"user_id": "2"}}})");
    // Unreadable user_data still makes an object, while missing data leaves the pointer null.
    EXPECT_TRUE(model.friend_set.Get("p")->user_data);
    EXPECT_FALSE(model.friend_set.Get("q")->user_data);
}

TEST_F(FriendTest, RanksCountOnlyInASeason) {
    Table("ranking_final_reward", R"([{"id": 1, "limit": 100}, {"id": 2, "limit": 1}, {"id": 3, "limit": 10}])");
    State(
        R"({"friend_set": {"p": {"user_id": "1"}, "q": {"user_id": "2"}}, "friend_stage_set": {"p": {"current_stage": "40"}},
        "friend_ranking_list": [{"user_id": "1", "rank": 3}], "royale_friend_ranking_list": [{"user_id": "2", "rank": 1}]})");
    const auto p = model.friend_set.Get("p"), q = model.friend_set.Get("q");
    // q has no entry in friend_stage_set and counts as being at stage 1.
    EXPECT_EQ(std::pair(p->GetStageNumber(), q->GetStageNumber()), std::pair(40, 1));
    EXPECT_FALSE(p->IsHighRanker() || q->HasRoyaleBadge());

    // The lists are there already, so setting the seasons alone makes their ranks count.
    model.highLevelSeason = model.royaleSeason = 1;
    // Rank 3 falls into the band up to 10. q is not in this list and gets the widest band.
    EXPECT_EQ(std::pair(p->GetRankInfo()->limit, q->GetRankInfo()->limit), std::pair(10, 100));
    EXPECT_EQ(std::pair(p->HasRoyaleBadge(), q->HasRoyaleBadge()), std::pair(false, true));
}

}  // namespace
