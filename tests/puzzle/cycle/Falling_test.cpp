#include "Board.h"
#include "Headless.h"
#include "puzzle/cycle/BlockSlider.h"
#include "puzzle/cycle/BlockSlidingManager.h"

class Falling : public Headless {
protected:
    static BlockSlidingManager& Sliding() { return BlockSlidingManager::it(); }

    // Takes a block off the board, without a removal.
    static void Take(int cell) {
        const Ref<Block> block = Board::At(cell);
        LayerManager::it().BlockLayer()->SetNullAt(cell, block, true);
        InGameObjectPoolManager::it().PushBlock(block, 0);
    }
    static bool IsResting() { return !Sliding().HasMovingBlock(); }
};

// A block waits for two frames, and then falls by 1800 units a second for each second. The one above follows as soon as
// it has left, and a new one comes in.
TEST_F(Falling, FallsToTheFrame) {
    Board board(R"(
colours 1 2 3 4
board
    1
    2
    3
    4
)");
    Take(60);
    const Ref<Block> block = Board::At(49), above = Board::At(38);
    Sliding().SlideAllBlocks();
    const auto y = [&block] { return block->transform->LocalPosition().y; };
    const float start = y();

    Frames(2);
    EXPECT_EQ(y(), start);
    EXPECT_EQ(Board::At(38), above);
    Frames(1);
    EXPECT_NEAR(start - y(), 1.1 + (130 * 130 - 100 * 100) / 3600.0, 0.001);
    EXPECT_TRUE(above->IsSliding());
    EXPECT_EQ(Sliding().GetBlockMovingTo(60), block);
    EXPECT_EQ(Sliding().GetBlockMovingTo(49), above);
    EXPECT_FALSE(Board::At(49));

    Frames(12);
    EXPECT_TRUE(block->IsSliding());
    Frames(1);
    EXPECT_FALSE(block->IsSliding());
    EXPECT_EQ(y(), start - 66);
    EXPECT_EQ(Board::At(60), block);

    EXPECT_TRUE(WaitUntil(IsResting, 1));
    EXPECT_EQ(Board::At(49), above);
    EXPECT_TRUE(Board::At(27));
}
