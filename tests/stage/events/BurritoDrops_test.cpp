#include "Board.h"
#include "Setting.h"
#include "assets/Installed.h"
#include "events/burrito/Burrito.h"
#include "events/burrito/InGameBurritoController.h"
#include "events/hero/Hero.h"
#include "events/quillon/Quillon.h"
#include "stage/InGameController.h"
#include "stage/InGameTouchController.h"
#include "stage/events/EventBlockPlan.h"
#include "stage/events/EventStage.h"
#include "tools/TestManager.h"

TEST(EventBlockPlan, ReadsTurnsAndRange) {
    const auto dropsOf = [](const char* setting) {
        std::vector<std::pair<int, int>> drops;
        const auto plan = EventBlockPlan::Read(setting, 20);
        if (plan)
            for (const auto& drop : plan->drops) drops.emplace_back(drop.remainTurn, drop.count);
        return drops;
    };
    using Pairs = std::vector<std::pair<int, int>>;
    EXPECT_EQ(dropsOf(R"({"active_turn": {"remain_turn_base": "5:3,10:2"}})"), (Pairs{{10, 2}, {5, 3}}));
    EXPECT_EQ(dropsOf(R"({"active_turn": {"used_turn_base": "3:1"}})"), (Pairs{{17, 1}}));
    EXPECT_EQ(dropsOf(R"({"active_turn": {"remain_turn_base": "17:2", "used_turn_base": "3:1,x:4,9,1:2:3"}})"),
              (Pairs{{20, 4}, {17, 2}}))
        << "the turns that are left count first, and a malformed number is 0";
    for (const char* text : {"", "pizza", "{}", R"({"range": "1:1"})"}) EXPECT_FALSE(EventBlockPlan::Read(text, 20));

    const char* ranged = R"({"active_turn": {}, "range": "999:0,,0:-1"})";
    EXPECT_EQ(EventBlockPlan::Read(ranged, 20)->range, (Pairs{{999, 0}, {0, -1}}));
    EXPECT_FALSE(EventBlockPlan::Read(R"({"active_turn": {}})", 20)->range);
}

class BurritoDrops : public EventStage {
protected:
    BurritoDrops() {
        InstallBundle("team_burrito");
        GameConfig::INGAME_TESTER = true;
        TestManager::it().ActiveEvent(EventHelper::Burrito::EVENT_ID, true);
        SetPlan(R"({"active_turn": {"used_turn_base": "2:3"}, "range": "999:0,0:999"})");
    }
    static void SetPlan(const char* plan) { UseSetting("ingame_burrito_block_data", plan); }
    static int CountBurritos() { return Board::Count(EBlockType::SPECIAL_BURRITO); }
};

TEST_F(BurritoDrops, ComeAfterTheirMove) {
    Begin(Written(9));
    Picture("burrito_basket");
    FollowHint();
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(CountBurritos(), 0);
    EXPECT_TRUE(Events().TouchBlockRequired()) << "the coming move brings them";
    FollowHint();
    ASSERT_TRUE(WaitUntil([] { return CountBurritos() > 0; }, 30));
    for (int picture = 0; picture < 4; ++picture) {
        Picture("burrito_" + std::to_string(picture));
        Wait(0.15);
    }
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(CountBurritos(), 3);
    FollowHint();
    ASSERT_TRUE(ComesToRest());
    EXPECT_LE(CountBurritos(), 3) << "they come once";
}

TEST_F(BurritoDrops, ClearTheirRowAndColumn) {
    Begin(Written(1));
    Throw(EBlockType::SPECIAL_BURRITO, 60);
    Wait(0.15);
    Picture("burrito_blast");
    ASSERT_TRUE(ComesToRest());
    EXPECT_TRUE(seenBlocks.contains(EBlockType::SPECIAL_BURRITO));
}

// The champion moves the board, so it comes to rest once more while the others are still at work.
TEST_F(BurritoDrops, ComeOnceAmongOtherEvents) {
    for (const int event : {EventHelper::Hero::EVENT_ID, EventHelper::Quillon::EVENT_ID})
        TestManager::it().ActiveEvent(event, true);
    UseSetting("ingame_quillon_block_data", R"({"active_turn": {"used_turn_base": "1:3,3:2"}, "bomb_turn_count": 9})");
    SetPlan(R"({"active_turn": {"used_turn_base": "1:3,3:2"}})");
    for (const int stage : {22, 31, 45}) {
        Begin(Written(stage));
        int most = 0;
        everyFrame = [&] {
            const int count = CountBurritos();
            if (count > most) EXPECT_FALSE(InGameController::Instance().Touch()->IsTouchable()) << stage;
            most = std::max(most, count);
        };
        for (int move = 0; move < 4; ++move) {
            FollowHint();
            ASSERT_TRUE(ComesToRest());
        }
        EXPECT_EQ(most, 5) << stage;
        everyFrame = {};
    }
}

TEST_F(BurritoDrops, EachTryHasOneBasketAndTheCelebrationNone) {
    Begin(Written(9));
    Restart();
    const Transform& display = *GameObject::Find("InGameBurritoUI_Prefab")->Parent()->transform;
    int baskets = 0;
    for (int i = 0; i < display.ChildCount(); ++i)
        baskets += display.Child(i)->gameObject->name == "InGameBurritoUI_Prefab";
    EXPECT_EQ(baskets, 1);

    LayerManager::it().EffectLayer()->DisplayLevelClear({});
    Wait(1.5);
    EXPECT_FALSE(GameObject::Find("InGameBurritoUI_Prefab")) << "it would hang in front of Tamsin";
}

class BurritosEverywhere : public BurritoDrops, public testing::WithParamInterface<int> {};

TEST_P(BurritosEverywhere, BearRoughPlay) {
    SetPlan(R"({"active_turn": {"used_turn_base": "1:3,2:2,3:4,5:2,7:6,9:3,12:5"}, "range": "999:0,0:999"})");
    Begin(Written(GetParam()), GetParam());
    for (int round = 0; round < 2; ++round) {
        for (const int type : {EBlockType::SPECIAL_BURRITO, EBlockType::SPECIAL_MATCH_LT, EBlockType::SPECIAL_CROSS,
                               EBlockType::SPECIAL_BURRITO, EBlockType::SPECIAL_RAINBOW}) {
            FollowHint();
            ASSERT_TRUE(ComesToRest()) << "after a hint";
            Throw(type);
            ASSERT_TRUE(ComesToRest()) << "after the special block " << type;
        }
        FollowHint();
        Wait(0.8);
        Restart();
        ASSERT_TRUE(ComesToRest());
        EXPECT_EQ(CountBurritos(), 0) << "on a new board";
    }
}

INSTANTIATE_TEST_SUITE_P(, BurritosEverywhere, testing::Values(13, 26, 41, 49, 52));
