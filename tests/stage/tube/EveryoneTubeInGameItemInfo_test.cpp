/*
 * Checks what the boxes of a run may give: by the day of the season, the place in the group, the
 * limits of a day, the gift of the first timed item and the coins spent. The fixture puts rewards
 * and the player's record into the shared singletons, and BoxesAfter makes a fresh object whose
 * season began so many days ago. A test then draws from it or feeds it items, and reads what it
 * allows. The coins spent and their day lie in local data, so a later object takes up what an
 * earlier one has stored.
 */
#include "stage/tube/EveryoneTubeInGameItemInfo.h"

#include <set>

#include "Headless.h"
#include "account/QorVXP.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/tube/Diru1TubeEvent.h"
#include "data/statics/tube/TubeReward.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"

using namespace ELOCAL_DATA_KEY;

// What the boxes of a run hold, for the player "9" in a group of fifty.
class TubeBoxes : public Headless {
protected:
    TubeBoxes() {
        LocalDataManager::Instance().Init("player");
        // The test and the model share one record, so a change through player is what the boxes
        // see. With both flags set no gift is due, and the draws depend on the table.
        player = ServerModel::Instance().tube_user_info = std::make_shared<ServerDatas::TubeUserInfo>();
        player->is_tutorial_complete = player->first_item_received = true;
    }
    ~TubeBoxes() override {
        // Both are shared singletons, so a test takes out again what it has put there.
        Statics::Instance().tube_reward.Clear();
        ServerModel::Instance().tube_user_info = nullptr;
    }

    static void Add(ServerStatics::TubeReward row) {
        auto& rewards = Statics::Instance().tube_reward;
        // Ids run from 1 in the order of the calls, which holds as long as no row is removed in
        // between.
        row.id = rewards.Count() + 1;
        rewards.Set(row.id, std::make_shared<ServerStatics::TubeReward>(row));
    }
    static EveryoneTubeInGameItemInfo BoxesAfter(double days) {
        EveryoneTubeInGameItemInfo boxes;
        ServerStatics::PermanentEvent season;
        season.timer_type = 1;
        // The start is counted back from the season's own clock, and timer_type is set before that
        // clock is asked. Days may be a fraction: 0.8 is 19.2 hours ago.
        season.start_date = season.serverTimeLocalOrGmt().AddDays(-days);
        boxes.Init(season, {});
        return boxes;
    }
    // Gathers the different items of 200 draws, enough that a row with a fair share is not missed.
    // A draw without a reward adds nothing, so an empty table gives an empty set.
    static std::set<std::string> Held(EveryoneTubeInGameItemInfo boxes) {
        std::set<std::string> held;
        for (int i = 0; i < 200; ++i)
            if (const auto reward = boxes.GetRandomReward()) held.insert(reward->items);
        return held;
    }
    static int Stored(const char* key) { return LocalDataManager::Instance().GetUserData<int>(key); }

    std::shared_ptr<ServerDatas::TubeUserInfo> player;
};

// Rows with the same item_id are steps of one reward, and the latest day that has come holds.
// After 2.2 days item 7 is still at its row of day 1, while item 8 has just begun with day 2. Of
// two rows for the same day the first one added stays, so 1:2-2 never shows.
TEST_F(TubeBoxes, BetterRewardsTakeTheirPlaceAsTheDaysPass) {
    using Texts = std::set<std::string>;
    EXPECT_EQ(Held(BoxesAfter(2)), Texts());
    Add({.item_id = 7, .rate = 1, .items = "1:1-1"});
    Add({.item_id = 7, .rate = 1, .items = "1:2-2"});
    Add({.item_id = 7, .day = 1, .rate = 1, .items = "1:3-3"});
    Add({.item_id = 7, .day = 3, .rate = 1, .items = "1:4-4"});
    Add({.item_id = 8, .day = 2, .rate = 1, .items = "2:1-1"});
    for (const int zone : {9, 0, -8}) {  // the season goes by UTC
        // A start misread by the zone would show: nine hours on top of 19.2 would reach day 1 too
        // early, and eight taken from the 52.8 hours of 2.2 days would fall back below day 2.
        QorVXP::SetGLOBAL_TIME_OFFSET(zone);
        EXPECT_EQ(Held(BoxesAfter(0.8)), Texts{"1:1-1"}) << zone;
        EXPECT_EQ(Held(BoxesAfter(2.2)), (Texts{"1:3-3", "2:1-1"})) << zone;
        EXPECT_EQ(Held(BoxesAfter(3)), (Texts{"1:4-4", "2:1-1"})) << zone;
    }
}

TEST_F(TubeBoxes, PlayersLowInTheirGroupAreDaysAhead) {
    auto& group = ServerModel::Instance().tube_info_set;
    for (int place = 1; place <= 50; ++place) {
        auto member = std::make_shared<ServerDatas::TubeInfo>();
        // The likes fall from 999 to 950, so the rank of each member is their place. The player
        // has 955 and is 45th.
        member->user_id = place == 45 ? ServerModel::Instance().user_id() : "member" + std::to_string(place);
        member->cnt = std::to_string(1000 - place);
        group.Set(std::to_string(place), member);
    }
    struct Case {
        const char* data;
        int days;
    };
    // A range counts either way round, 50-41 like 41-50. Rows without a level, or with one of
    // three numbers, are passed over. A range without a day, a missing list and text that is no
    // JSON all give 0.
    for (const Case& c : {Case{R"({"data": [{"level": "41-50", "day": 2}]})", 2},
                          {R"({"data": [{"day": 9}, {"level": "1-2-3", "day": 9}, {"level": "50-41", "day": 2}]})", 2},
                          {R"({"data": [{"level": "46-50", "day": 2}]})", 0},
                          {R"({"data": [{"level": "41-50"}]})", 0},
                          {R"({"other": []})", 0},
                          {"level 41-50", 0},
                          {"", 0}})
        EXPECT_EQ(EveryoneTubeInGameItemInfo::GetUserBonusAddDay(c.data), c.days) << c.data;
    group.Clear();
    // In an empty group the player has no rank, and even a range from 0 must not match that.
    EXPECT_EQ(EveryoneTubeInGameItemInfo::GetUserBonusAddDay(R"({"data": [{"level": "0-50", "day": 2}]})"), 0);
}

TEST_F(TubeBoxes, OfLimitedGoodsAPlayerGetsSoManyADay) {
    Add({.item_id = 1, .rate = 1, .items = "1:0:20", .limit = 3, .limit_group = 7});
    Add({.item_id = 2, .rate = 1, .items = "3:3011:1", .limit = 3, .limit_group = 7});
    Add({.item_id = 3, .rate = 1, .items = "3:20003:1", .limit = 1, .limit_group = 8});
    Add({.item_id = 4, .rate = 1, .items = "5:0:1"});
    auto boxes = BoxesAfter(0);
    for (int i = 0; i < 9; ++i) boxes.UpdateItemData({5, 0, 1});
    EXPECT_FALSE(boxes.IsOverLimitCount(5, 0)) << "has no limit";

    player->tubeUserItemInfo = std::make_shared<ServerDatas::TubeUserItemInfo>();
    // The count is kept by limit group, not by item. Two of group 7 were had before, so one of
    // three is free until the 3:3011 below takes it. Then 1:0 is over as well, though this run
    // never had one.
    player->tubeUserItemInfo->item_cnt.Set(7, 2);
    EXPECT_FALSE(boxes.IsOverLimitCount(1, 0));
    boxes.UpdateItemData({3, 3011, 1});
    boxes.UpdateItemData({3, 20003, 1});
    EXPECT_TRUE(boxes.IsOverLimitCount(1, 0)) << "another of its group was the last";
    player->tubeUserItemInfo->reset_cnt = 1;
    EXPECT_FALSE(boxes.IsOverLimitCount(1, 0));
    EXPECT_TRUE(boxes.IsOverLimitCount(3, 20003)) << "one a run, in any case";

    ServerModel::Instance().tube_user_info = nullptr;
    EXPECT_FALSE(boxes.IsOverLimitCount(1, 0));
    // Items stand in the order they came and are not added up, or the nine of 5:0:1 would end as
    // one 5:0:9.
    EXPECT_TRUE(boxes.ToCollectedItemsString().ends_with("5:0:1,3:3011:1,3:20003:1"));
    EXPECT_EQ(LocalDataManager::Instance().GetUserData<std::string>(TUBE_USER_LAST_PLAYED_COLLECTED_ITEM),
              boxes.ToCollectedItemsString());
}

TEST_F(TubeBoxes, TheFirstTimedItemComesWithTheTenthBoxAtTheLatest) {
    Add({.item_id = 1, .rate = 1000, .items = "1:1-1"});
    // A rate of 0 keeps the timed item out of the plain draw, so where it turns up it is the gift
    // and not luck.
    Add({.item_id = 2, .rate = 0, .items = "3:20003:1"});
    const auto boxesUntilGift = [] {
        auto boxes = BoxesAfter(0);
        for (int box = 1; box <= 40; ++box)
            if (boxes.GetRandomReward()->items == "3:20003:1") return box;
        return 0;
    };
    player->first_item_received = false;
    for (int run = 0; run < 50; ++run) {
        const int box = boxesUntilGift();
        EXPECT_TRUE(box >= 1 && box <= 10) << box;
    }
    // Each of three things holds the gift back: it was received before, the tutorial is still
    // open, or there is no record of the player.
    player->first_item_received = true;
    EXPECT_EQ(boxesUntilGift(), 0);
    player->first_item_received = player->is_tutorial_complete = false;
    EXPECT_EQ(boxesUntilGift(), 0);
    ServerModel::Instance().tube_user_info = nullptr;
    EXPECT_EQ(boxesUntilGift(), 0);
}

TEST_F(TubeBoxes, CoinsSpentInADayLiftTheLimitsThreeTimes) {
    auto boxes = BoxesAfter(0);
    // The limits lift at 1000: 960 and 30 are short of it, 960 and 40 just reach it.
    boxes.UpdateUsedCashAmount(960);
    EXPECT_FALSE(boxes.ResetRequiredByUsedCashAmount(30));
    EXPECT_TRUE(boxes.ResetRequiredByUsedCashAmount(40)) << "with what is being bought";
    for (int reset = 0; reset < 3; ++reset) {
        boxes.UpdateUsedCashAmount(1000);
        EXPECT_TRUE(boxes.ResetRequiredByUsedCashAmount(0));
        boxes.ResetAcquiredItemData();
        EXPECT_EQ(Stored(TUBE_USED_CASH_AMOUNT), 0);
    }
    boxes.UpdateUsedCashAmount(5000);
    EXPECT_FALSE(boxes.ResetRequiredByUsedCashAmount(0));

    // The account of that day, and whether it goes on. From then on it is today's.
    const DateTime now = DateTime::Now();
    struct Case {
        std::string day;
        int spent, resets;
    };
    // Only a day before today clears the account; today, a later day and a text that is no date
    // keep it. The clearing case has to be the last, as the others need the 5000 coins and three
    // resets from above.
    for (const Case& c : {Case{now.ToText(), 5000, 3},
                          {now.AddDays(1).ToText(), 5000, 3},  // the clock was set back
                          {"yesterday", 5000, 3},
                          {now.AddDays(-1).ToText(), 0, 0}}) {
        LocalDataManager::Instance().SetUserData<std::string>(TUBE_USED_CASH_AMOUNT_DAY, c.day, true);
        // Made for what Init does to the stored account; the object itself is dropped.
        BoxesAfter(0);
        EXPECT_EQ(Stored(TUBE_USED_CASH_AMOUNT), c.spent) << c.day;
        EXPECT_EQ(Stored(TUBE_USED_CASH_AMOUNT_RESET_COUNT), c.resets) << c.day;
        const std::string kept = LocalDataManager::Instance().GetUserData<std::string>(TUBE_USED_CASH_AMOUNT_DAY);
        EXPECT_EQ(DateTime::Parse(kept)->Date(), now.Date()) << c.day;
    }
}
