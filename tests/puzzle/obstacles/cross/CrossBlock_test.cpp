/*
 * Follows cross blocks from the touch that launches them to the cell that they hit, and checks how
 * a target is picked. A touched cross block becomes a flying object of the manager, which reserves
 * its target so that two flights don't share it, and turns elsewhere when the target is taken. The
 * timed cases step around the moment of impact, so their waits have to be added up from the touch.
 * Others ask the target finder alone, which remembers its answers until they are removed or
 * cleared.
 */
#include "puzzle/obstacles/cross/CrossBlock.h"

#include "Headless.h"
#include "Witness.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/obstacles/cross/CrossBlockDelivererFactory.h"
#include "puzzle/obstacles/cross/CrossBlockManager.h"
#include "puzzle/obstacles/cross/CrossBlockTargetFinder.h"

using namespace EBlockType;

namespace {

class CrossBlocks : public Headless {
protected:
    // Two goals, far from the cross blocks.
    Board board{Board::WithoutPlants(R"(
colours 1 2 3 4 5
goal 6 3
x cross
board
    1 2 3 4 5 1 2 3 4 5 1
    2 3 6 5 1 2 3 4 5 1 2
    3 4 5 1 2 3 4 5 1 2 3
    4 5 1 2 3 x 5 1 2 3 4
    5 1 2 3 4 5 1 2 3 6 5
    1 x 3 4 5 1 2 3 4 5 1
)")};
    // The six rows are centred in a grid of nine, so the first character of the board is cell 11,
    // and 49 is 4 * 11 + 5.
    static constexpr int CROSS = 49, SECOND_CROSS = 67, GOALS[] = {24, 64};

    static int FlyingCount() { return CrossBlockManager::it().GetActiveObjectCount(); }
    static int LeftGoals() { return LayerManager::it().BlockLayer()->GetBlockCountByType(6, false); }
};

// It winds up for 0.3 seconds and flies for 0.9.
TEST_F(CrossBlocks, FlyToAGoal) {
    for (const int goal : GOALS) ASSERT_EQ(Board::TypeAt(goal), 6);
    BlockRemovalManager::it().RemoveSpecialBlockByTouch(CROSS);
    EXPECT_EQ(FlyingCount(), 1);
    // The hit is due at 0.3 + 0.9 = 1.2 seconds, so it is still to come at 1.15 and done at 1.3.
    Wait(1.15);
    EXPECT_EQ(LeftGoals(), 2);
    EXPECT_EQ(FlyingCount(), 1);
    Wait(0.15);
    EXPECT_EQ(LeftGoals(), 1);
    EXPECT_EQ(FlyingCount(), 0);
    EXPECT_EQ(MissionManager::it().GetRemainItemCount(6), 2);
}

TEST_F(CrossBlocks, ChooseDifferentTargets) {
    BlockRemovalManager::it().RemoveSpecialBlockByTouch(CROSS);
    BlockRemovalManager::it().RemoveSpecialBlockByTouch(SECOND_CROSS);
    EXPECT_EQ(FlyingCount(), 2);
    Wait(1.4);
    EXPECT_EQ(LeftGoals(), 0);
}

// Somebody else takes the goal in time: the flight turns to the other one.
TEST_F(CrossBlocks, TurnToAnotherTarget) {
    BlockRemovalManager::it().RemoveSpecialBlockByTouch(CROSS);
    Wait(0.5);
    // A goal that a flight already aims at is not attackable for others, which tells the current
    // target here.
    for (const int goal : GOALS)
        if (!CrossBlockManager::it().IsAttackableIndex(goal))
            BlockRemovalManager::it().RemoveAt(goal, EBlockRemovalType::NOT_DEFINED);
    EXPECT_EQ(LeftGoals(), 1);
    Wait(1);
    EXPECT_EQ(LeftGoals(), 0);
}

TEST_F(CrossBlocks, FollowAFallingTarget) {
    BlockRemovalManager::it().RemoveSpecialBlockByTouch(CROSS);
    Wait(0.4);
    const int target = CrossBlockManager::it().IsAttackableIndex(GOALS[0]) ? GOALS[1] : GOALS[0];
    const Ref<Block> goal = Board::At(target);
    // Takes away the block below, so the goal falls one row while the flight is under way. The
    // flight keeps to the block, not to the cell.
    BlockRemovalManager::it().RemoveAt(target + 11, EBlockRemovalType::NOT_DEFINED);
    Wait(0.75);
    EXPECT_EQ(goal->Index(), target + 11);
    EXPECT_FALSE(goal->IsRemoving());
    Wait(0.15);
    EXPECT_TRUE(goal->IsRemoving() || goal->Index() < 0);
}

// The player changes the goal's place with its neighbour's just when the flight ends.
TEST_F(CrossBlocks, HitACellWhoseBlocksWereJustChangingPlaces) {
    BlockRemovalManager::it().RemoveSpecialBlockByTouch(CROSS);
    Wait(1.1);
    const int target = CrossBlockManager::it().IsAttackableIndex(GOALS[0]) ? GOALS[1] : GOALS[0];
    const Ref<Block> neighbour = Board::At(target + 1);
    BlockSwapManager::it().SwapBlocks(target, target + 1, false, {});
    Wait(0.15);
    // The flight was due at 1.2 seconds, and this is 1.25. It waits until the swap is over and
    // then hits the block that has moved into the cell, not the one it had aimed at.
    EXPECT_EQ(FlyingCount(), 1);
    Wait(0.1);
    EXPECT_EQ(FlyingCount(), 0);
    EXPECT_EQ(neighbour->Index(), target);
    EXPECT_TRUE(neighbour->IsRemoving());
}

class CrossBlockTargets : public CrossBlocks {
protected:
    CrossBlockTargetFinder finder;
    void TakeGoals() {
        for (const int goal : GOALS) Board::Put(goal, 1);
    }
};

TEST_F(CrossBlockTargets, AreObstaclesWhenThereAreNoGoals) {
    TakeGoals();
    Witness::Put(30, HONEY_LV_2);
    Witness::Put(40, PIGEON_BOSS_LV_2);
    // Each answer reserves one level: 40 is given twice, then 30 twice, and after that a plain
    // block or a cross block has to do.
    EXPECT_EQ(finder.GetAttackTarget(false).index, 40);
    EXPECT_EQ(finder.GetAttackTarget(false).index, 40) << "it has two levels";
    EXPECT_EQ(finder.GetAttackTarget(false).index, 30);
    EXPECT_EQ(finder.GetAttackTarget(false).index, 30);
    const int colour = finder.GetAttackTarget(false).index;
    EXPECT_TRUE(EBlockTypeUtil::IsNormalBlock(Board::TypeAt(colour)) || Board::TypeAt(colour) == SPECIAL_CROSS);
    // Gives back one reservation on 30, so 30 is free again while 40 stays used up. Clearing below
    // gives back the others too, and 40 leads again.
    finder.RemoveCurrentTarget(30);
    EXPECT_EQ(finder.GetAttackTarget(false).index, 30);
    finder.ClearCurrentTarget();
    EXPECT_EQ(finder.GetAttackTarget(false).index, 40);
}

// What a cross block clears itself is no goal for it any more.
TEST_F(CrossBlockTargets, AreNotBesideTheCrossBlock) {
    const auto target = finder.GetAttackTarget(false, {GOALS[0]});
    EXPECT_EQ(target.index, GOALS[1]);
    EXPECT_EQ(target.targetBlock, Board::At(GOALS[1])) << "it is followed when it falls";
}

class CrossBlocksInAGarden : public Headless {};

TEST_F(CrossBlocksInAGarden, FlyToTheBushesThatAreTheGoal) {
    for (const char* bush : {"bush", "bush 3"}) {
        const Board board("colours 1 2 3 6\ngoal bush 1\ngoal 6 20\nb " + std::string(bush) +
                          "\nboard\n  1 6 2 6 b\n  6 2 6 3 6");
        // The five 6s on the board are goals as well, yet the bush on 40 comes first, whatever its
        // level.
        EXPECT_EQ(CrossBlockTargetFinder().GetAttackTarget(false).index, 40) << bush;
    }
}

TEST_F(CrossBlockTargets, ExistOnAnEmptyBoardToo) {
    for (int cell = 0; cell < 99; ++cell) Board::Put(cell, NOT_DEFINED);
    const int target = finder.GetAttackTarget(false).index;
    // Even with nothing to aim at a cell comes out, and it lies in rows 2 to 7, counted from 0 at
    // the top.
    EXPECT_GE(target, 22);
    EXPECT_LT(target, 88);
}

TEST_F(CrossBlockTargets, HaveOneOrderForAllAttackers) {
    Witness::Put(22, WOOD_LV_1);
    Witness::Put(23, PIGEON_BOSS_LV_1);
    Witness::Put(25, JELLY_LV_1);
    Board::Put(26, NOT_DEFINED);
    std::vector<int> cells{26, 33, 22, 25, 23};
    CrossBlockTargetPriority::SortByIndex(cells);
    // Boss, jelly, crate, plain block, empty cell: what stands there decides, not the cell number.
    EXPECT_EQ(cells, (std::vector{23, 25, 22, 33, 26}));
    EXPECT_EQ(CrossBlockTargetPriority::GetPriority(NORMAL_7), 1);
    EXPECT_EQ(CrossBlockTargetPriority::GetPriority(10061), 3);
}

class CrossBlocksAmongBabies : public Headless {};

// Each baby stands on the next one, and the last on the first.
TEST_F(CrossBlocksAmongBabies, GiveUpOnARing) {
    const Board board(Board::WithoutPlants(R"(
colours 1 2 3
goal baby 4
b baby
x cross
board
    b b . x
    b b . 1
gravity
    > v v v
    ^ < v v)"));
    // Gravity leads from 36 to 37, 48, 47 and back to 36. A search along it meets no last cell, so
    // it has to stop and take another target.
    const int target = CrossBlockTargetFinder().GetAttackTarget(false).index;
    EXPECT_TRUE(Board::TypeAt(target) == NORMAL_1 || Board::TypeAt(target) == SPECIAL_CROSS) << target;
}

// The end of a stage destroys what comes back to its pool; filling the pool must end all the same.
TEST_F(CrossBlocks, PoolsGetReadyRightAfterAStageWasLeft) {
    { Board board("colours 1 2 3\nboard\n    1 2 3\n"); }
    InGameObjectPoolManager::it().Init();
    EXPECT_TRUE(InGameObjectPoolManager::it().CrossBlockDelivererFactory().GetObject());
}

}  // namespace
