/*
 * Lets blocks fall and checks their timing, speed, paths and final cells. Tests take blocks away
 * to make holes and then start the sliding manager, either for the whole board, for one block or
 * for one cell to be filled. A falling block has already left its old cell and isn't in the new
 * one until it lands; meanwhile only the manager knows where it is going. Boards are centred among
 * the 11 columns, so a single column uses cells 5, 16, 27 and so on, each 11 further down.
 */
#include "Board.h"
#include "Headless.h"
#include "engine/values/Random.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/cycle/BlockSlider.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"

namespace {

class Falling : public Headless {
protected:
    static BlockSlidingManager& Sliding() { return BlockSlidingManager::it(); }
    static float Y(const Ref<Block>& block) { return block->transform->LocalPosition().y; }
    static bool IsResting() { return !Sliding().HasMovingBlock(); }

    // Takes a block off the board, without a removal.
    static void Take(int cell) {
        // This reference keeps the block alive between leaving the layer and going back to the
        // pool.
        const Ref<Block> block = Board::At(cell);
        LayerManager::it().BlockLayer()->SetNullAt(cell, block, true);
        InGameObjectPoolManager::it().PushBlock(block, 0);
    }
};

TEST_F(Falling, KeepsADepthThatIsSetMeanwhile) {
    const Board board("colours 1 2 3 4\nboard\n    1\n    2\n    3\n    4");
    Take(60);
    const Ref<Block> block = Board::At(49);
    Sliding().SlideAllBlocks();
    Frames(4);
    // Set in mid-fall: the slider may write x and y, but has to leave z as it finds it, also when
    // it puts the block exactly into its cell.
    block->transform->SetLocalPosition({Vector2(block->transform->LocalPosition()), -130});
    ASSERT_TRUE(WaitUntil(IsResting));
    EXPECT_EQ(block->transform->LocalPosition(), Vector3(Coordinate::ToBlockPosition(60), -130));
}

// A block waits for two frames, and then falls by 1800 units a second for each second. The one above follows as soon as
// it has left, and a new one comes in.
TEST_F(Falling, GoesByTheFrame) {
    const Board board(R"(
        colours 1 2 3 4
        board
            1
            2
            3
            4)");
    Take(60);
    const Ref<Block> block = Board::At(49), above = Board::At(38);
    const float start = Y(block);
    Sliding().SlideAllBlocks();

    Frames(2);
    EXPECT_EQ(Y(block), start);
    EXPECT_EQ(Board::At(38), above);
    Frames(1);
    // A frame adds 1800 / 60 = 30 to the speed, here from 100 to 130. The way for that is the
    // difference of the squares over twice the acceleration, 6900 / 3600 = 1.92 units, and 1.1
    // come on top.
    EXPECT_NEAR(start - Y(block), 1.1 + (130 * 130 - 100 * 100) / 3600.0, 0.001);
    EXPECT_TRUE(above->IsSliding());
    EXPECT_EQ(Sliding().GetBlockMovingTo(60), block);
    EXPECT_EQ(Sliding().GetBlockMovingTo(49), above);
    EXPECT_FALSE(Board::At(49));

    // After 13 moving frames the speed is 490 and the way 1.1 + (490 * 490 - 100 * 100) / 3600 =
    // 65.0 units, just short of the 66 of a cell. The next frame would go past it, so the block
    // lands and is set exactly there.
    Frames(12);
    EXPECT_TRUE(block->IsSliding());
    Frames(1);
    EXPECT_FALSE(block->IsSliding());
    EXPECT_EQ(Y(block), start - 66);
    EXPECT_EQ(Board::At(60), block);

    EXPECT_TRUE(WaitUntil(IsResting, 1));
    EXPECT_EQ(Board::At(49), above);
    EXPECT_TRUE(Board::At(27));
}

// Its speed has a limit, and leaves it within five frames after the landing.
TEST_F(Falling, HasALimitedSpeedAndLosesItAfterTheLanding) {
    const Board board(R"(
        colours 1 2 3 4
        board
            1
            2
            3
            4
            1
            2
            3
            4
            1)");
    // Empties everything below the top block, which leaves a fall of eight cells, 528 units.
    // Reaching a speed of 1000 takes about 275 of them, so the limit shows well before the
    // landing.
    for (int cell = 16; cell < 99; cell += 11) Take(cell);
    const Ref<Block> block = Board::At(5);
    Sliding().SlideBlock(block, -1, 0);
    float fastest = 0, last = Y(block);
    while (block->IsSliding()) {
        Frames(1);
        fastest = std::max(fastest, last - Y(block));
        last = Y(block);
    }
    EXPECT_NEAR(fastest, 1000 / 60.0, 0.01);
    EXPECT_EQ(Board::At(93), block);

    const float speed = block->BlockSlider()->GetVelocity();
    // The limit holds for the way moved in a frame, while the stored speed goes on growing beyond
    // 1000.
    EXPECT_GT(speed, 1000);
    // Each factor applies to the speed at the landing, not to that of the frame before.
    for (const float left : {1.0f, 0.97f, 0.88f, 0.61f, 0.0f}) {
        Frames(1);
        EXPECT_FLOAT_EQ(block->BlockSlider()->GetVelocity(), speed * left);
    }
}

// A faster block from behind keeps a cell's height away, and waits in its cell while the next one isn't free.
TEST_F(Falling, NeverOvertakes) {
    const Board board(R"(
        colours 1 2 3 4
        board
            1
            2
            3
            4
            1
            2
            3
            4
            1)");
    const Ref<Block> lower = Board::At(27), upper = Board::At(5);
    for (const int cell : {16, 38, 49, 60, 71, 82, 93}) Take(cell);
    Sliding().SlideBlock(lower, -1, 0);
    // The last argument is the speed to start with. At 900 the upper block catches up with the
    // lower one, which starts from 0, although two cells lie between them.
    Sliding().SlideBlock(upper, -1, 900);
    while (lower->IsSliding()) {
        Frames(1);
        // A cell is 66 high, less a little for rounding. It only counts while both move, since the
        // upper one may be waiting in a cell.
        if (upper->IsSliding() && lower->IsSliding()) ASSERT_GE(Y(upper) - Y(lower), 65.999) << Y(lower);
    }
    EXPECT_TRUE(WaitUntil(IsResting, 2));
    // The lower block takes the bottom cell, 93, so the upper one ends right above it.
    EXPECT_EQ(Board::At(82), upper);
}

// What a cell is filled from when the block above it can't come: from either side, unless that block has its own way to
// fall.
TEST_F(Falling, ComesSidewaysPastAnObstacle) {
    StageData stage = Board::Read(R"(
        colours 1 2 3 4
        board
            1 4 2
            3 4 1
            2 1 3)");
    // Puts the obstacle between 38 and 49, so 49 can't be filled from straight above and 37 and 39
    // are left to choose from.
    stage.obstacleData.AddStickData({38, 49, 101});
    int fromLeft = 0, trials = 40;
    for (int trial = 0; trial < trials; ++trial) {
        const Board board(stage);
        const Ref<Block> left = Board::At(37);
        Take(49);
        Sliding().SlideBlockTo(49, 0);
        ASSERT_EQ(Sliding().MovingBlocks().size(), 1u);
        fromLeft += Sliding().GetBlockMovingTo(49) == left;
        Frames(5);
        // The block leans by 35 degrees, which reads as 35 or as 325 depending on the side. Both
        // are 145 away from 180, so one check serves for either.
        EXPECT_EQ(std::abs(Sliding().MovingBlocks()[0]->transform->LocalRotation() - 180), 145);
        EXPECT_TRUE(WaitUntil(IsResting, 2));
        EXPECT_EQ(Board::At(49)->transform->LocalRotation(), 0);
        EXPECT_EQ(Vector2(Board::At(49)->transform->LocalPosition()), Coordinate::ToBlockPosition(49));
    }
    // The side is left to chance, so the bounds are wide: from 7 to 33 of 40 trials.
    EXPECT_NEAR(fromLeft, trials / 2, trials / 3);

    const Board board(stage);
    const Ref<Block> right = Board::At(39);
    // With 48 empty too, 37 can fall straight down and is no longer free to go sideways, so 49 has
    // to be filled from 39.
    Take(48);
    Take(49);
    Sliding().SlideBlockTo(49, 0);
    EXPECT_EQ(Sliding().GetBlockMovingTo(49), right);
}

TEST_F(Falling, FollowsTheGravityOfEachCell) {
    const Board board(R"(
        colours 1 2 3 4
        board
            1 2 3
            . . 4
            . . 1
        gravity
            > > v
            v v v
            v v v)");
    const Ref<Block> block = Board::At(37);
    // The hole in the corner pulls the whole chain: 50 and 39 move down, 38 and 37 move right, and
    // a new block comes into 37.
    Take(61);
    Sliding().SlideAllBlocks();
    EXPECT_TRUE(WaitUntil(IsResting, 3));
    EXPECT_EQ(Board::At(38), block);
    EXPECT_TRUE(Board::At(37));
}

// A match that a landing makes goes at once, whatever else is in the air.
TEST_F(Falling, MatchesWhileOthersFall) {
    const Board board(R"(
        colours 1 2 3 4 5
        board
            2 4 3 5 2 4 3
            4 2 5 3 4 2 5
            1 3 4 2 5 3 4
            3 1 1 5 3 4 2)");
    const Ref<Block> last = Board::At(46);
    // The 1 in 46 drops a single cell and completes three in a row at 57 to 59. On the right three
    // cells are empty, so blocks there are still falling when that match has to go.
    for (const int cell : {57, 41, 52, 63}) Take(cell);
    Sliding().SlideAllBlocks();
    EXPECT_TRUE(WaitUntil([&] { return !last->IsSliding(); }, 1));
    for (const int cell : {57, 58, 59}) EXPECT_TRUE(Board::At(cell)->IsRemoving()) << cell;
    EXPECT_FALSE(IsResting());
    EXPECT_TRUE(WaitUntil(
        [] { return BlockStableJudgeManager::it().CheckStable(true) == EBlockStableJudgeResult::STABLE; }, 5));
    for (const int cell : {57, 58, 59, 24, 25, 26, 30, 63}) EXPECT_TRUE(Board::At(cell)) << cell;
}

// Events that hold all blocks: they stop in the next cell, and fall again when the last event is over.
TEST_F(Falling, StopsForEvents) {
    using enum BlockStopper::EStoppedBy;
    const Board board(R"(
        colours 1 2 3 4
        board
            1
            2
            3
            4
            1
            2)");
    int told = 0;
    // With nothing in the air the callback comes at once. The hold remains even so, and has to be
    // lifted before the next part.
    Sliding().StopAllBlock(ROBOT_CLEANER, [&] { ++told; });
    EXPECT_EQ(told, 1);  // nothing moved
    Sliding().SlideAllStoppedBlock(ROBOT_CLEANER);

    const Ref<Block> block = Board::At(38);
    for (int cell = 49; cell < 82; cell += 11) Take(cell);
    Sliding().SlideBlock(block, -1, 0);
    Frames(5);
    // The block is on its way from 38 to 49, so this callback has to wait until it gets there,
    // though the column is free down to 71.
    Sliding().StopAllBlock(ROBOT_CLEANER, [&] { ++told; });
    Sliding().StopAllBlock(RAINBOW_BLOCK);
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(WaitUntil([&] { return told == 2; }, 1));
    EXPECT_EQ(Board::At(49), block);
    EXPECT_TRUE(IsResting());
    // A block can't be started one by one either while a hold lasts.
    EXPECT_FALSE(Sliding().SlideBlock(block, -1, 0));

    // Two events hold the blocks, and ending one must not set them off.
    Sliding().SlideAllStoppedBlock(ROBOT_CLEANER);
    EXPECT_TRUE(Sliding().IsAllStoppedBy(RAINBOW_BLOCK));
    EXPECT_FALSE(Sliding().IsAllStoppedBy(ROBOT_CLEANER));
    EXPECT_TRUE(IsResting());
    Sliding().SlideAllStoppedBlock(RAINBOW_BLOCK);
    EXPECT_TRUE(WaitUntil(IsResting, 2));
    EXPECT_EQ(Board::At(71), block);
}

// A stage can end, or a block can be taken away, while it falls.
TEST_F(Falling, EndsInTheAir) {
    {
        const Board board(R"(
            colours 1 2 3 4
            board
                1
                2
                3
                4)");
        const Ref<Block> block = Board::At(38);
        Take(60);
        Take(49);
        Sliding().SlideAllBlocks();
        Frames(5);
        // Goes back to the pool in mid-fall. The manager has to forget it, or it would go on
        // moving a block that may be used again elsewhere.
        InGameObjectPoolManager::it().PushBlock(block, 0);
        EXPECT_FALSE(Sliding().IsMovingBlock(block));
        EXPECT_NE(Sliding().GetBlockMovingTo(49), block);
        Sliding().SlideAllBlocks();
        Frames(3);
        // Something must still be falling when the board goes at the end of this scope; the check
        // after it is about exactly that.
        EXPECT_FALSE(IsResting());
    }
    EXPECT_TRUE(IsResting());
}

}  // namespace
