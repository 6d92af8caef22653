/*
 * Swaps neighbouring blocks and checks when the board changes, what the callback is told, and
 * which swaps are refused. A swap that is accepted moves both blocks for a while, and only on
 * arrival do they change cells and the callback comes. A refused one calls back within the same
 * call. The fixture collects the callbacks, so each test can compare the whole list.
 */
#include "puzzle/cycle/BlockSwapManager.h"
#include "Board.h"
#include "Headless.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"

class Swaps : public Headless {
protected:
    static constexpr int FIRST = 37, SECOND = 38, THIRD = 39;  // of the board below
    static constexpr std::string_view STAGE = R"(
colours 1 2 3
board
    1 2 3
    3 1 .
)";

    static BlockSwapManager& Manager() { return BlockSwapManager::it(); }
    // The callback adds to the list and never replaces anything, so a test that swaps repeatedly
    // clears the list first if it wants to compare it as a whole.
    void Swap(int source, int destination, bool isReturn = false) {
        Manager().SwapBlocks(source, destination, isReturn, [this](int from, int to, EBlockSwapResult result) {
            _told.push_back({from, to, int(result)});
        });
    }

    using Told = std::vector<std::vector<int>>;
    Told _told;  // source, destination and result of each callback
};

TEST_F(Swaps, ChangePlacesInAFifthOfASecond) {
    Board board(STAGE);
    const Ref<Block> one = Board::At(FIRST), two = Board::At(SECOND);
    // The second round swaps the same cells back, so it starts from what the first one left: by
    // then the block named two stands in FIRST.
    for (const bool isReturn : {false, true}) {
        _told.clear();
        Swap(FIRST, SECOND, isReturn);
        // A fifth of a second is 12 frames. After 11 both blocks are still on their way, and after
        // 13 they have arrived.
        Frames(11);
        EXPECT_TRUE(_told.empty());
        EXPECT_TRUE(Manager().IsSwappingBlock(FIRST) && Manager().IsSwappingBlock(SECOND));
        const Ref<Block>& moved = isReturn ? two : one;
        // The block from the source cell has the smaller z while the two pass each other.
        EXPECT_LT(moved->transform->LocalPosition().z, (isReturn ? one : two)->transform->LocalPosition().z);
        EXPECT_EQ(Board::At(FIRST), moved);  // not before they have arrived

        Frames(2);
        EXPECT_EQ(_told, (Told{{FIRST, SECOND, int(isReturn ? EBlockSwapResult::RETURN : EBlockSwapResult::SWAPPED)}}));
        EXPECT_FALSE(Manager().HasSwappingBlock());
        EXPECT_EQ(Board::At(FIRST), isReturn ? one : two);
        EXPECT_EQ(Board::At(SECOND), isReturn ? two : one);
        // Cell, index, position and scale all have to be settled after each round. The depth is
        // left out of the comparison.
        for (const int cell : {FIRST, SECOND}) {
            EXPECT_EQ(Board::At(cell)->Index(), cell);
            EXPECT_EQ(Vector2(Board::At(cell)->transform->LocalPosition()), Coordinate::ToBlockPosition(cell));
            EXPECT_EQ(Board::At(cell)->transform->LocalScale(), Vector3(1, 1, 1));
        }
    }
}

// Whatever waits for one of the cells by then, the player gets no move for nothing.
TEST_F(Swaps, AlwaysComeBack) {
    Board board(STAGE);
    const Ref<Block> one = Board::At(FIRST), two = Board::At(SECOND);
    Swap(FIRST, SECOND);
    // The cell becomes busy when the first swap is already on its way. A new swap would be refused
    // for that, but a return has to go through, or the blocks would stay swapped.
    BlockStableJudgeManager::it().SetAsBusy(SECOND, true, EBlockBusyBy::UNDEFINED);
    Wait(0.3);
    Swap(FIRST, SECOND, true);
    Wait(0.3);
    EXPECT_EQ(_told.back().back(), int(EBlockSwapResult::RETURN));
    EXPECT_TRUE(Board::At(FIRST) == one && Board::At(SECOND) == two);
}

// Something that held the cell has let its block go, which stands in a line of four.
TEST_F(Swaps, EndAlsoWhenTheirBlocksCouldMatchMeanwhile) {
    Board board(Board::WithoutPlants("colours 1 2 3\nboard\n    1 2 1 1\n    2 1 3 3"));
    const int upper = 37, lower = 48;
    // With a 1 here the cells 36 to 39 all hold a 1. The swap brings another 1 from below, so the
    // row could match before the swap is over and again after it.
    Board::Put(upper, 1);
    Swap(lower, upper);
    ObstacleLayer::FreeCell(upper, Board::At(upper));
    Wait(0.3);
    EXPECT_FALSE(Manager().HasSwappingBlock());
    EXPECT_EQ(_told, (Told{{lower, upper, int(EBlockSwapResult::SWAPPED)}}));
}

// No frame passes between a swap and its check, so the refusal has to come from within the call.
TEST_F(Swaps, AreRefusedAtOnce) {
    Board board(STAGE);
    struct Case {
        const char* what;
        int source, destination;
        std::function<void()> prepare;
    };
    // The cases run in order on one board. Each preparation first undoes the one before, so that
    // just one reason to refuse is left.
    const Case cases[] = {
        {"no block", THIRD, THIRD + 11, [] {}},
        {"a block that stays where it is", FIRST, SECOND, [] { Board::At(SECOND)->SetType(EBlockType::WOOD_LV_1); }},
        {"a block that is being removed", FIRST, SECOND,
         [] {
             Board::At(SECOND)->SetType(EBlockType::NORMAL_2);
             Board::At(SECOND)->SetRemoving(true);
         }},
        {"a busy cell", FIRST, SECOND,
         [] {
             Board::At(SECOND)->SetRemoving(false);
             BlockStableJudgeManager::it().SetAsBusy(SECOND, true, EBlockBusyBy::CREATE_BOOK_PAPER);
         }},
        {"a block that swaps already", SECOND, THIRD,
         [this] {
             BlockStableJudgeManager::it().SetAsBusy(SECOND, false, EBlockBusyBy::CREATE_BOOK_PAPER);
             Swap(FIRST, SECOND);
         }},
    };
    for (const Case& refused : cases) {
        SCOPED_TRACE(refused.what);
        refused.prepare();
        // Cleared after the preparation, because the last case starts a swap of its own there,
        // which is still under way when the next one is refused.
        _told.clear();
        Swap(refused.source, refused.destination);
        EXPECT_EQ(_told, (Told{{refused.source, refused.destination, int(EBlockSwapResult::NOT_SWAPPABLE)}}));
    }
}
