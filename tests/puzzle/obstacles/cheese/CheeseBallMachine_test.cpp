/*
 * Drives cheese machines and the balls that they throw, mostly on a single row where the cell
 * numbers are known. A machine is hit through the removal manager as if a match had been made
 * beside it, and the cells of that match become the landing places. The checks then follow in game
 * time: the level drops, balls fly, land or pop, and the board comes to rest.
 */
#include "Board.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/obstacles/ObstacleStage.h"

namespace {

using namespace EBlockType;

class CheeseBalls : public ObstacleStage {
protected:
    // Cells 46 to 52. The bomb is a move, so the stage goes on.
    static StageData Row(std::string_view row) {
        return Board::Row("goal cheeseball 9\ngoal apple 9\nC cheese 2\nb cheeseball\ns bomb\n", row);
    }
    static int Balls() { return LayerManager::it().BlockLayer()->GetBlockCountByType(CHEESE_BALL, false); }
    // matched must not be empty, since matched[0] is read. The match is only named here, not
    // cleared: the blocks on its cells stay for the balls to land on.
    static void HitFromBeside(int machine, std::vector<int> matched) {
        BlockRemovalManager& removal = BlockRemovalManager::it();
        removal.RemoveBlocksByAroundMatch({machine},
                                          removal.CreateRemovalInfo(EBlockRemovalType::NORMAL_3, matched[0], matched));
    }
};

TEST_F(CheeseBalls, JumpOntoTheCellsOfTheSecondMatch) {
    const Board board(Row("2 1 1 C 2 3 s"));
    HitFromBeside(49, {47, 48});
    HitFromBeside(49, {47, 48});  // too soon
    Wait(1.1);
    EXPECT_EQ(Board::TypeAt(49), CHEESE_BALL_MACHINE_LV_1);

    HitFromBeside(49, {47, 48});
    Wait(0.3);
    EXPECT_TRUE(BlockSlidingManager::it().IsAllStopped());
    // Nothing slides while the balls are in the air, so a cell that they head for has to report
    // itself unstable, or the board would count as settled too early.
    EXPECT_FALSE(BlockStableJudgeManager::it().IsStableAt(47));
    Wait(2);
    EXPECT_EQ(Board::TypeAt(47), CHEESE_BALL);
    EXPECT_EQ(Board::TypeAt(48), CHEESE_BALL);
    EXPECT_EQ(MissionManager::it().GetRemainItemCount(NORMAL_1), 7) << "what they land on is collected";
    EXPECT_TRUE(IsAtRest());
}

TEST_F(CheeseBalls, PopWhereTheyCannotLand) {
    const Board board(Row("2 1 1 C b 2 s"));
    HitFromBeside(49, {46});
    Wait(1.1);
    HitFromBeside(49, {46});
    Wait(0.3);
    Board::Put(46, WOOD_LV_1);
    Wait(2);
    EXPECT_EQ(Board::TypeAt(46), WOOD_LV_1);
    EXPECT_EQ(Balls(), 1) << "the one beside the tub's place stays";
    // Nine are asked for, and the ball that popped at the crate still counts.
    EXPECT_EQ(MissionManager::it().GetRemainItemCount(CHEESE_BALL), 8);
    EXPECT_TRUE(IsAtRest());
}

// A ball is the last thing that may go when there is no move, and a lock may take its hit.
TEST_F(CheeseBalls, UnderAPretzelDoNotEndTheGame) {
    const Board board(
        Board::WithoutPlants("colours 1 2 3\nL cheeseball pretzel 2\nR rainbow\nw crate\nboard\n  w R L w"));
    BlockStableJudgeManager::it().Look();
    EXPECT_TRUE(WaitUntil([] { return BlockBoardManager::it().CheckMatchingBlockExist(); }, 20));
    Wait(1);
    EXPECT_TRUE(IsAtRest());
}

TEST_F(CheeseBalls, MachinesDoNotForgetAHitInAWarp) {
    const Board board(Board::WithoutPlants(R"(
        colours 1 2 3
        s bomb
        C cheese 2
        warp A a
        board
            C . a
            A . o
            . . s)"));
    // Emptying these opens the way from 37 down to 48, through the warp to 39 and down to 50. The
    // hit comes just before the slide, so the lost level has to survive the trip.
    for (const int cell : {39, 48, 50}) Board::Put(cell, -1);
    HitFromBeside(37, {39, 50});
    BlockSlidingManager::it().SlideAllBlocks();
    Wait(3);
    EXPECT_EQ(Board::TypeAt(50), CHEESE_BALL_MACHINE_LV_1);
}

TEST_F(CheeseBalls, LeaveAClosedTubAtOnceForAStrongHitAndNeverForATram) {
    const Board board(Row("2 C 1 C 2 3 s"));
    BlockRemovalManager::it().RemoveAt(47, EBlockRemovalType::TRAM_ATTACK);
    EXPECT_FALSE(Board::At(47));
    Wait(2);
    EXPECT_EQ(Balls(), 0);
    Hit(49);
    Wait(2);
    // The machine still had two levels, yet this one hit leaves a ball in its place.
    EXPECT_EQ(Board::TypeAt(49), CHEESE_BALL);
    EXPECT_TRUE(IsAtRest());
}

TEST_F(CheeseBalls, TakeAlongThoseThatTheyTouch) {
    const Board board(Row("b b b b 2 b s"));
    Hit(47);
    Wait(2);
    // 46 to 49 touch and go together, 9 - 4 = 5. The ball on 51 is cut off by the block on 50.
    EXPECT_EQ(Balls(), 1);
    EXPECT_EQ(MissionManager::it().GetRemainItemCount(CHEESE_BALL), 5);
}

TEST_F(CheeseBalls, AreGoneWithARestartInMidFlight) {
    Begin(Written(32));
    HitFromBeside(25, {24});
    HitFromBeside(48, {36, 37, 38});
    Hit(71);
    Wait(0.3);
    Picture("cheese");
    Restart();
    EXPECT_TRUE(ComesToRest());
    EXPECT_EQ(Balls(), 4);
}

TEST_F(CheeseBalls, BearRoughPlay) {
    PlayRoughly(Written(32));
    for (const int type : {CHEESE_BALL_MACHINE_LV_1, CHEESE_BALL_MACHINE_LV_2, CHEESE_BALL})
        EXPECT_TRUE(seenBlocks.contains(type));
}

}  // namespace
