#include "Board.h"
#include "events/high_level/InGameVivErediQuenbyObject.h"
#include "events/pizza/Pizza.h"
#include "events/pizza/PizzaDrone.h"
#include "stage/events/EventStage.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameDataManager.h"

using EventHelper::Pizza;

class PizzaDrones : public EventStage {
protected:
    PizzaDrones() { Schedule(Pizza::It()); }

    static bool IsDroneThere() { return bool(GameObject::FindComponent<PizzaDrone>()); }
};

TEST_F(PizzaDrones, BringWhatTheWinsHaveEarned) {
    Pizza::It().SetBackupData(1, 3);
    Enter(7);
    Open(7);
    ASSERT_TRUE(WaitUntil([] { return bool(GameObject::FindComponent<InGameVivErediQuenbyObject>()); }, 60));
    Wait(0.7);
    Picture("drones_called");
    ASSERT_TRUE(WaitUntil(IsDroneThere, 60));
    for (int picture = 0; picture < 10; ++picture) {
        Wait(0.2);
        Picture("drones_" + std::to_string(picture));
    }
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(Board::Count(EBlockType::SPECIAL_PIZZA), 2);
    EXPECT_EQ(Board::Count(EBlockType::SPECIAL_CROSS), 4);
    EXPECT_EQ(Turns().UsedTurn(), 0);
    Picture("drones_gone");
}

// Also when nothing can fall that would keep the board busy until then.
TEST_F(PizzaDrones, APizzaThrowsFourSlicesBeforeTheTurnIsOver) {
    Begin(Written(9));
    for (const double seconds : {0.45, 0.6, 1.0, 1.5}) {
        Throw(EBlockType::SPECIAL_PIZZA, 60);
        Wait(seconds);
        Picture("pizza_" + std::to_string(int(seconds * 100)));
        ASSERT_TRUE(ComesToRest());
    }

    int mostSlices = 0;
    everyFrame = [&mostSlices] {
        int slices = 0;
        for (const auto& block : LayerManager::it().EffectLayer()->gameObject->GetComponentsInChildren<Block>())
            slices += block->Type() == EBlockType::SPECIAL_PIZZA_PIECE;
        mostSlices = std::max(mostSlices, slices);
    };
    Throw(EBlockType::SPECIAL_PIZZA, 60);
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(mostSlices, 4);
}

TEST_F(PizzaDrones, DoNotReachTheNextBoard) {
    Enter(7);
    Open(7);
    ASSERT_TRUE(WaitUntil(IsDroneThere, 60));
    Pizza::It().PreCheckedEvents.clear();
    Attempt::End();  // the next one begins after the event
    Restart();
    EXPECT_FALSE(IsDroneThere());
    EXPECT_EQ(Board::Count(EBlockType::SPECIAL_PIZZA), 0);
    ASSERT_TRUE(ComesToRest());
}

class PizzaEverywhere : public PizzaDrones, public testing::WithParamInterface<int> {};

TEST_P(PizzaEverywhere, BearsRoughPlay) {
    Pizza::It().SetBackupData(1, 4);
    Begin(Written(GetParam()), GetParam());
    EXPECT_TRUE(seenBlocks.contains(EBlockType::SPECIAL_PIZZA));
    for (int i = 0; i < 6; ++i) {
        Throw(EBlockType::SPECIAL_PIZZA);
        if (i % 2) ASSERT_TRUE(ComesToRest());
    }
    PlayRoughly(Written(GetParam()), GetParam(), 1);
}

INSTANTIATE_TEST_SUITE_P(, PizzaEverywhere, testing::Values(13, 26, 31, 52));
