#include "Board.h"
#include "Setting.h"
#include "data/PTEnums.h"
#include "events/high_level/HighLevel.h"
#include "events/high_level/InGameVivErediAxEffect.h"
#include "events/high_level/InGameVivErediQuenbyObject.h"
#include "events/high_level/InGameVivErediWinBonusEffect.h"
#include "events/high_level/InGameZarUzuziDhieldController.h"
#include "events/high_level/ZarUzuziDhield.h"
#include "events/high_level/ZarUzuziDhieldTargeter.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "stage/events/EventStage.h"
#include "stage/records/InGameDataManager.h"

// The stages of the ranking: shields of ice fall, and Quenby helps who wins them in a row.
class IcyNight : public EventStage {
protected:
    IcyNight() { InGameStarter::SetHighLevel(true); }

    static void Win(int stages) {
        for (int i = 0; i < stages; ++i) InGameDataManager::it().SetRankingEventLocalData(true);
    }
    static std::vector<int> ShieldedCells() {
        std::vector<int> cells;
        for (int cell = 0; cell < BoardSize::cells; ++cell)
            if (LayerManager::it().ObstacleLayer()->HasZarUzuziDhieldAt(cell)) cells.push_back(cell);
        return cells;
    }
    static void PassTurns(int turns) {
        for (int i = 0; i < turns; ++i) Turns().UpdateTurn(true);
    }
    template <class T> static bool IsThere() { return bool(GameObject::FindComponent<T>()); }
};

TEST_F(IcyNight, ShieldsFallInWavesAndLockTheirCells) {
    Begin(Written(13));
    PassTurns(4);
    Wait(2);
    EXPECT_EQ(ShieldedCells().size(), 0u);
    PassTurns(1);
    Wait(0.5);
    Picture("shields_gust");
    Wait(0.9);
    Picture("shields_grow");
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(ShieldedCells().size(), 1u);
    PassTurns(2);
    Wait(2);
    EXPECT_EQ(ShieldedCells().size(), 3u);
    PassTurns(3);
    Wait(2);
    EXPECT_EQ(ShieldedCells().size(), 7u);
    Picture("shields");

    const ObstacleLayer& obstacles = *LayerManager::it().ObstacleLayer();
    for (const int cell : ShieldedCells()) {
        EXPECT_FALSE(obstacles.IsMatchableIndex(cell)) << cell;
        EXPECT_GE(cell / BoardSize::columns, 2) << "new blocks come in at the top";
    }
    const int hit = ShieldedCells().front(), type = Board::TypeAt(hit);
    LayerManager::it().ObstacleLayer()->AttackLockingBlockObstacleAt(hit);
    Wait(0.1);
    Picture("shield_cracks");
    EXPECT_EQ(Board::TypeAt(hit), type) << "it has taken the hit for its block";
    Wait(0.3);
    Picture("shield_bursts");
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(ShieldedCells().size(), 6u);
}

TEST_F(IcyNight, WinsBringMoreShields) {
    const auto waves = [](int all, const std::vector<int>& percentages) {
        return InGameZarUzuziDhieldController::GetShieldCountByTurn(all, percentages);
    };
    EXPECT_EQ(waves(7, {20, 30, 50}), (std::vector{1, 2, 4}));
    EXPECT_EQ(waves(25, {20, 30, 50}), (std::vector{5, 7, 13}));
    EXPECT_EQ(waves(2, {20, 30, 50}), (std::vector{1, 1, 1}));
    EXPECT_EQ(waves(7, {100}), std::vector{7});
    EXPECT_EQ(waves(7, {}), std::vector{7});

    const auto countAfter = [](int wins) {
        Win(wins);
        InGameZarUzuziDhieldController controller;
        controller.Init();
        const int count = controller.GetZarUzuziDhieldCount();
        controller.Clear();
        return count;
    };
    Begin(Written(9));
    InGameDataManager::it().ForgetAttempts();
    EXPECT_EQ(countAfter(0), 7);
    EXPECT_EQ(countAfter(3), 10);
    EXPECT_EQ(countAfter(40), 25);
}

TEST_F(IcyNight, OtherStagesHaveNone) {
    InGameStarter::SetHighLevel(false);
    Begin(Written(9));
    PassTurns(12);
    Wait(3);
    EXPECT_EQ(ShieldedCells().size(), 0u);
}

// A shield that was hit plays on for a second. The next board doesn't find it.
TEST_F(IcyNight, ShieldsStayWithTheirBoard) {
    UseSetting("ingame_viveredi_shield_data", R"({"active_turn": "1", "min": 20})");
    Begin(Written(31));
    PassTurns(1);
    Wait(3);
    ASSERT_EQ(ShieldedCells().size(), 20u);
    for (const int cell : ShieldedCells())
        if (cell % 2) LayerManager::it().ObstacleLayer()->AttackLockingBlockObstacleAt(cell);
    Wait(0.2);
    Restart();
    EXPECT_EQ(ShieldedCells().size(), 0u);
    EXPECT_EQ(LayerManager::it().ObstacleLayer()->gameObject->GetComponentsInChildren<ZarUzuziDhield>().size(), 0u);
    PassTurns(1);
    Wait(3);
    EXPECT_EQ(ShieldedCells().size(), 20u);
    ASSERT_TRUE(ComesToRest());
}

TEST_F(IcyNight, HammersFlyMoreWithEachWin) {
    using Quenby = InGameVivErediQuenbyObject;
    Win(1);
    EXPECT_EQ(Quenby::GetAxCount(), 1);
    Win(2);
    EXPECT_EQ(Quenby::GetAxCount(), 3);
    Win(6);
    EXPECT_EQ(Quenby::GetAxCount(), 5);
    UseSetting("icy_night_win_bonus_ax_count", "2");
    EXPECT_EQ(Quenby::GetAxCount(), 2);
    UseSetting("icy_night_win_bonus_ax_count", "many");
    EXPECT_EQ(Quenby::GetAxCount(), 3);
}

TEST_F(IcyNight, QuenbyOpensAStageAfterWins) {
    Win(4);
    Enter(7);
    Open(7);
    ASSERT_TRUE(WaitUntil(IsThere<InGameVivErediWinBonusEffect>, 60));
    Wait(0.6);
    Picture("hammers_sign");
    ASSERT_TRUE(WaitUntil(IsThere<InGameVivErediQuenbyObject>, 60));
    Wait(0.75);
    Picture("hammers_ready");
    ASSERT_TRUE(WaitUntil(IsThere<InGameVivErediAxEffect>, 60));
    for (int picture = 0; picture < 5; ++picture) {
        Wait(0.15);
        Picture("hammers_" + std::to_string(picture));
    }
    ASSERT_TRUE(ComesToRest());
    EXPECT_GE(InGameDataManager::it().GetRemovedNormalBlockCount(), 4) << "one for each hammer, at least";
    EXPECT_EQ(Turns().UsedTurn(), 0) << "it costs no move";
    EXPECT_EQ(InGameDataManager::it().GetUsedItemCount(PTEnums::INGAME_AX), 0) << "and no hammer of the player's";
}

// With few moves between the waves, all obstacles come to stand under ice.
class IcyNightEverywhere : public IcyNight, public testing::WithParamInterface<int> {};

TEST_P(IcyNightEverywhere, BearsRoughPlay) {
    UseSetting("ingame_viveredi_shield_data",
               R"({"active_turn": "1,2,3,5,8,11,14,17", "shield_count_percent": "10,10,10,10,10,20,10,20",
        "min": 60, "max": 60})");
    bool wasIcy = false;
    everyFrame = [&wasIcy] { wasIcy = wasIcy || !ShieldedCells().empty(); };
    PlayRoughly(Written(GetParam()), GetParam(), 1);
    EXPECT_TRUE(wasIcy);
}

INSTANTIATE_TEST_SUITE_P(, IcyNightEverywhere, testing::Values(13, 20, 26, 31, 41, 52));
