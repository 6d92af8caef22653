/*
 * Plays moves on small boards where nothing refills what is removed, so that counting blocks tells
 * exactly what went. A swap looks for matches when it calls back and hands them to
 * BlockRemovalManager; a tap goes to that manager directly. Blasts, hits on obstacles, falling and
 * the wait for rest follow as frames pass, so several tests look right after the move and again at
 * rest. The boards lie in the middle of the eleven by nine cells, and the cell numbers depend on
 * that: three rows of five start at 36.
 */
#include "Headless.h"
#include "Witness.h"
#include "engine/Time.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameTurnCounter.h"

using namespace EBlockType;

namespace {

// Whole moves, on boards into which nothing new comes.
class Removal : public Headless {
protected:
    // As the player's finger does it.
    static void Swap(int source, int destination) {
        // Matching is left to the callback, so a swap with an empty callback removes nothing by
        // itself. The combo count starts from 0 with each move.
        BlockSwapManager::it().SwapBlocks(source, destination, false, [](int from, int to, EBlockSwapResult) {
            BlockRemovalManager::it().SetMatchComboCount(0);
            BlockRemovalManager::it().RemoveMatchedBlockInfos(BlockBoardManager::it().GetMatchedBlockInfos(from, to));
        });
        EXPECT_TRUE(WaitUntil([] { return !BlockSwapManager::it().HasSwappingBlock(); }, 1));
    }

    static bool WaitForRest() {
        // Look calls for a new judgement. A judge that is already at rest would otherwise let the
        // wait end at once.
        BlockStableJudgeManager::it().Look();
        return WaitUntil([] { return !BlockStableJudgeManager::it().StableJudgeRequired(); }, 10);
    }

    static int Count(int type) { return LayerManager::it().BlockLayer()->GetBlockCountByType(type, false); }
    static int CountAll() {
        int count = 0;
        // A cell without a block has no positive type and isn't counted.
        for (int cell = 0; cell < 99; ++cell) count += Board::TypeAt(cell) > 0;
        return count;
    }
};

TEST_F(Removal, MatchesLeaveSpecialBlocks) {
    struct Case {
        const char* board;  // in the middle of the usual one
        int source, destination;
        int created;
    };
    // In order: four in a row, completed by an upward swap; four in a column, completed by a
    // sideways one; a square of 37, 38, 48 and 49; five in a row, 47 to 51, which gives
    // SPECIAL_MATCH_LT; and five in a row, 36 to 40, crossed by 38, 49 and 60, which gives the
    // rainbow. The 1s occur nowhere else, so none may be left in the end.
    const Case cases[] = {
        {R"(
    1 1 2 1
    3 3 1 2)",
         49, 38, SPECIAL_MATCH_4_V},
        {R"(
    1 3
    1 2
    2 1
    1 4)",
         49, 48, SPECIAL_MATCH_4_H},
        {R"(
    1 1 3
    1 2 1)",
         50, 49, SPECIAL_CROSS},
        {R"(
    3 4 1 4 3
    1 1 2 1 1)",
         38, 49, SPECIAL_MATCH_LT},
        {R"(
    3 4 1 4 3
    1 1 2 1 1
    4 3 1 3 4
    3 4 1 4 3)",
         27, 38, SPECIAL_RAINBOW},
    };
    for (const Case& c : cases) {
        const Board board(Board::WithoutPlants("colours 1 2 3 4\nboard" + std::string(c.board)));
        SCOPED_TRACE(c.board);
        // Catches a board that doesn't lie where the cell numbers expect it.
        ASSERT_EQ(Board::TypeAt(c.source), 1);
        Swap(c.source, c.destination);
        EXPECT_EQ(Board::TypeAt(c.destination), c.created);
        EXPECT_TRUE(WaitForRest());
        EXPECT_EQ(Count(1), 0);
        EXPECT_EQ(Count(c.created), 1);
    }
}

// The row sets off the column, which is a moment away. The rainbow stays.
TEST_F(Removal, ATappedStripeSetsOffAnother) {
    const Board board(Board::WithoutPlants(R"(
colours 1 2 3 4 5
r row
c column
w rainbow
board
    1 2 3 4 5 1 2 3 4 5 1
    2 3 4 5 1 2 3 4 5 1 2
    3 4 5 1 2 3 4 5 1 2 3
    4 5 1 2 3 4 5 1 2 3 4
    5 1 r 3 4 5 c 2 3 4 w
    1 2 3 4 5 1 2 3 4 5 1
)"));
    const int row = 57, column = 61, rainbow = 65;
    ASSERT_EQ(Board::TypeAt(row), SPECIAL_MATCH_4_H);
    // A tap alone doesn't set off a rainbow and costs no turn: the count below is 1 after the
    // second tap.
    BlockRemovalManager::it().RemoveSpecialBlockByTouch(rainbow);
    EXPECT_EQ(CountAll(), 66) << "a rainbow needs a partner";

    BlockRemovalManager::it().RemoveSpecialBlockByTouch(row);
    EXPECT_EQ(InGameController::Instance().TurnCounter()->UsedTurn(), 1);
    EXPECT_TRUE(Board::At(row)->IsRemoving());
    EXPECT_FALSE(Board::At(column)->IsRemoving());
    Wait(0.15);
    EXPECT_TRUE(Board::At(column)->IsRemoving());
    EXPECT_TRUE(WaitForRest());
    // The row has eleven cells, but its rainbow stays, which makes 10. The column has six, one of
    // which is in the row, so 5 more go.
    EXPECT_EQ(CountAll(), 66 - 10 - 5);
    EXPECT_EQ(Board::TypeAt(rainbow), SPECIAL_RAINBOW);
}

// It goes off when it has arrived. A tap on its way must not cost a turn of its own.
TEST_F(Removal, ABlockThatIsBeingSwappedIgnoresTaps) {
    const Board board(Board::WithoutPlants(R"(
colours 1 2 3 4 5
r row
board
    1 2 3 4 5
    2 3 r 5 1
)"));
    const int row = Board::CellsWith(SPECIAL_MATCH_4_H).at(0), blocks = CountAll();
    // The empty callback removes nothing, so a missing block or a used turn could only come from
    // the tap.
    BlockSwapManager::it().SwapBlocks(row, row + 1, false, {});
    BlockRemovalManager::it().RemoveSpecialBlockByTouch(row);
    Wait(0.3);
    EXPECT_EQ(InGameController::Instance().TurnCounter()->UsedTurn(), 0);
    EXPECT_EQ(CountAll(), blocks);
}

TEST_F(Removal, ARainbowTakesItsColourAllAtOnce) {
    const Board board(Board::WithoutPlants(R"(
colours 1 2 3 4 5
w rainbow
board
    1 2 3 4 5 1 2 3 4 5 1
    2 3 4 5 1 2 3 4 5 1 2
    3 4 5 1 2 w 4 5 1 2 3
    4 5 1 2 3 4 5 1 2 3 4
)"));
    // The swap partner decides the colour. Here it is 4, with nine blocks on the board, counted
    // before the swap while all are still there.
    const int rainbow = 49, colour = Board::TypeAt(rainbow + 1), links = Count(colour);
    Swap(rainbow, rainbow + 1);
    const double start = Time::scene;
    // Sliding stands still until the colour is gone and sets in with its removal.
    EXPECT_TRUE(BlockSlidingManager::it().IsAllStopped());
    EXPECT_TRUE(WaitUntil([&] { return Count(colour) < links; }, 5));
    // The wait ends in the first frame that lacks one of them, and by then none may be left.
    EXPECT_EQ(Count(colour), 0);
    // The time grows with the number of links: nine blocks take 0.05 * 8 + 0.4 = 0.8 seconds.
    EXPECT_NEAR(Time::scene - start, 0.05 * (links - 1) + 0.4, 0.05);
    EXPECT_FALSE(BlockSlidingManager::it().IsAllStopped());
    EXPECT_TRUE(WaitForRest());
    EXPECT_EQ(Count(SPECIAL_RAINBOW), 0);
}

// A bomb is swapped with the block that completes a line of four below it.
TEST_F(Removal, ANewSpecialBlockSurvivesTheBlastOfItsMove) {
    const Board board(Board::WithoutPlants(R"(
colours 1 2 3 4
b bomb
board
    3 4 1 2 3
    1 1 b 1 4
    4 3 2 3 2
)"));
    // After the swap 47 to 50 hold four 1s, and the bomb sits in 38, right above 49.
    Swap(38, 49);
    EXPECT_EQ(Count(SPECIAL_MATCH_4_V), 1);
    EXPECT_TRUE(WaitForRest());
    EXPECT_EQ(Count(SPECIAL_MATCH_4_V), 1);
    // 58 and 62 are two rows and two columns away from the bomb in 38. With the new block that
    // makes three.
    EXPECT_EQ(CountAll(), 3) << "and the corners that no circle reaches";
}

// The cell under the stripe belongs to its column and to the match of three. It goes with the column, and the crate
// beside it still feels the match.
TEST_F(Removal, ObstaclesFeelAMatchThatSharesCellsWithABlast) {
    const Board board(Board::WithoutPlants(R"(
colours 1 2 3 4
c column
board
    3 4 1 2 3
    1 1 c 3 4
    4 3 2 3 2
)"));
    // The crate stands beside 49, the cell that the match 47, 48, 49 shares with the column 38,
    // 49, 60.
    const auto crate = Witness::Put(50, WOOD_LV_1 + 1);
    Swap(38, 49);
    EXPECT_EQ(crate->attacks.size(), 1u);
    EXPECT_TRUE(WaitForRest());
    // Still a single hit at rest: the blast and the match together must not strike the crate
    // twice.
    EXPECT_EQ(crate->attacks, std::vector{EBlockRemovalType::AROUND_ATTACK});
    // Three go with the column, 49 among them, then 47 and 48 with the match. Ten remain, the
    // crate included.
    EXPECT_EQ(CountAll(), 15 - 3 - 2);
}

TEST_F(Removal, MatchesHitWhatIsBesideThem) {
    const Board board(Board::WithoutPlants(R"(
colours 1 2 3 4
board
    4 3 4 3 4
    3 1 1 2 3
    4 3 4 1 4
)"));
    // The match will be 48, 49 and 50. 37 lies right above 48, while 36 touches it just at a
    // corner and must feel nothing.
    const auto crate = Witness::Put(37, WOOD_LV_1 + 1), farCrate = Witness::Put(36, WOOD_LV_1 + 1);
    const auto candyAbove = Witness::Put(38, CANDY_LV_2), candyBeside = Witness::Put(51, CANDY_LV_2);
    Swap(61, 50);
    EXPECT_EQ(crate->attacks, std::vector{EBlockRemovalType::AROUND_ATTACK});
    EXPECT_TRUE(farCrate->attacks.empty());
    // Candies lean away from the match: upwards above 49, to the right beside 50.
    EXPECT_EQ(candyAbove->leanings, std::vector<int>{EDirection::TOP});
    EXPECT_EQ(candyBeside->leanings, std::vector<int>{EDirection::RIGHT});
    EXPECT_TRUE(candyBeside->attacks.empty());
}

TEST_F(Removal, ABlastShakesTheBlocksAroundIt) {
    const Board board(Board::WithoutPlants(R"(
colours 1 2 3 4
x cross
board
    1 2 3 4 1 2
    2 3 4 1 2 3
    3 4 x 2 3 4
    4 1 2 3 4 1
)"));
    // All three stand two cells away from the cross in 48: above, to the right and to the left.
    const auto above = Witness::Put(26, NORMAL_3), right = Witness::Put(50, NORMAL_3),
               crate = Witness::Put(46, WOOD_LV_1);
    BlockRemovalManager::it().RemoveSpecialBlockByTouch(48);
    // After 0.15 seconds nothing shakes yet. By 0.25 the animations have been started, each
    // directed away from the cross.
    Wait(0.15);
    EXPECT_TRUE(above->animations.empty());
    Wait(0.1);
    EXPECT_EQ(above->animations, std::vector<int>{EBlockAnimationType::TENSION_TYPE_2_TOP});
    EXPECT_EQ(right->animations, std::vector<int>{EBlockAnimationType::TENSION_TYPE_2_RIGHT});
    EXPECT_TRUE(crate->animations.empty()) << "crates stand firm";
}

// A shuffle that finds no move takes the first ball of the largest group, and with it the one beside it.
TEST_F(Removal, AShuffleTakesTheLargestGroupOfCheeseBalls) {
    const Board board(Board::WithoutPlants(R"(
colours 1 2 3
board
    1 2 3 1 2
    2 3 1 2 3
    3 1 2 3 1
)"));
    // Without a ball on the board there is nothing to take, and the result says so.
    EXPECT_FALSE(BlockRemovalManager::it().RemoveCheeseBallByShuffle());
    std::vector<Ref<Witness>> balls;
    // 38, 39, 50, 61 and 60 hang together by their sides. 36 and 48 touch other balls at corners
    // only, which doesn't join them to a group.
    for (int cell : {36, 48, 38, 39, 50, 60, 61}) balls.push_back(Witness::Put(cell, CHEESE_BALL));
    EXPECT_TRUE(BlockRemovalManager::it().RemoveCheeseBallByShuffle());
    for (const Ref<Witness>& ball : balls)
        EXPECT_EQ(ball->removals, ball->Index() == 38 || ball->Index() == 39) << ball->Index();
}

TEST_F(Removal, IsKnownBeforehand) {
    const Board board("colours 1 2 3\nboard\n    1 2 3 1\n    2 3 1 2\n");
    const auto three = std::make_shared<BlockRemovalInfo>(EBlockRemovalType::NORMAL_3, 1, std::vector{0, 1, 2});
    const auto blast = std::make_shared<BlockRemovalInfo>(EBlockRemovalType::SPECIAL_CROSS, 2, std::vector{2, 13});
    const auto four = std::make_shared<BlockRemovalInfo>(EBlockRemovalType::NORMAL_4, 98, std::vector{97});
    // Each cell is listed once, a match's own cells before their neighbours: 0, 1, 2, then 11, 12,
    // 3, 13. The blast adds no neighbours, so 14 and 24 beside 13 are missing. The last match
    // names just 97 in its list, but its own place 98 counts as well and brings in 87.
    EXPECT_EQ(BlockRemovalManager::it().GetAttackableIndiceBy({three, blast, four}),
              (std::vector{0, 1, 2, 11, 12, 3, 13, 97, 98, 86, 96, 87}));
}

TEST_F(Removal, NothingGoesAnyMoreWhenTheStageIsLost) {
    const Board board(Board::WithoutPlants(R"(
colours 1 2 3
r row
board
    1 2 r 2 1
)"));
    // The status has to change before the removal. The stripe in 49 would otherwise take the whole
    // row of five.
    InGameController::Instance().Flow()->SetCurrentStatus(EInGameFlowState::FAIL);
    BlockRemovalManager::it().RemoveAt(49, EBlockRemovalType::NOT_DEFINED);
    EXPECT_TRUE(WaitForRest());
    EXPECT_EQ(CountAll(), 5);
}

}  // namespace
