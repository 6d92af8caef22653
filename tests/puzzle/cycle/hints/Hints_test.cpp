/*
 * Tests which move HintFinder picks from a map of block types, and when HintEffector shows a move
 * on the board. For the first, Read() turns a small drawing into a map, and a new finder searches
 * it in each case. For the second, a HintInfo is written into the finder of BlockBoardManager,
 * where the effector looks for it, so it has to be set before StartEffect().
 */
#include "Board.h"
#include "Headless.h"
#include "engine/motion/Animator.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/hints/HintEffector.h"

class Hints : public Headless {
protected:
    // A map of colours and special blocks, drawn in rows.
    static std::vector<int> Read(std::string_view rows) {
        // Cells that aren't drawn stay -1, so a drawing in the upper left corner stands for a
        // whole board.
        std::vector<int> map(size_t(BoardSize::cells), -1);
        int cell = 0, row = 0;
        for (const char mark : rows) {
            switch (mark) {
                // Goes to the start of the next row and skips the step at the end of the loop. The
                // first '/' leads to cell 11, and '//' leaves a row empty.
                case '/': cell = row += BoardSize::columns; continue;
                case '.': break;
                case 'C': map[size_t(cell)] = EBlockType::SPECIAL_CROSS; break;
                case 'R': map[size_t(cell)] = EBlockType::SPECIAL_RAINBOW; break;
                case 'Q': map[size_t(cell)] = EBlockType::SPECIAL_QUILLON; break;
                case 'W': map[size_t(cell)] = EBlockType::WOOD_LV_1; break;
                default: map[size_t(cell)] = mark - '0'; break;
            }
            ++cell;
        }
        return map;
    }
};

TEST_F(Hints, AreTheFirstOfTheLargestMatches) {
    struct Case {
        const char* what;
        std::string_view rows;
        int target, swap;  // cells: 11 is the first of the second row; -1 for none
        bool isUnique;
    };
    // In "1121/3413" the 1 at 13 goes up to 2 and makes four. The 1 at 3 could go there too but
    // makes three, so the hint isn't unique. In "11./121" the 1 at 13 goes left to 12 and
    // completes a square with 0, 1 and 11, which beats the three that the 1 at cell 1 would make
    // by going down.
    static constexpr Case CASES[] = {
        {"the only move", "112/341", 13, 2, true},
        {"four come before three", "1121/3413", 13, 2, false},
        {"a square comes before three", "11./121", 13, 12, false},
        {"the first of equal ones", "112/341//223/412", 13, 2, false},
        {"into the place of a special block", "11R/341", 13, 2, true},
        {"a special block when nothing matches", "12/C3", 11, -1, false},
        {"a rainbow beside a colour", "W2/R3", 11, -1, false},
        {"no rainbow among crates", "W2/RW", -1, -1, false},
        {"no event block that can't be used", "12/Q3", -1, -1, false},
        {"nothing", "12/21", -1, -1, false},
    };
    Board board(Board::Full("1 2 3 4"));
    for (const Case& hint : CASES) {
        SCOPED_TRACE(hint.what);
        HintFinder finder;
        EXPECT_EQ(finder.FindHintBlocks(Read(hint.rows)), hint.target >= 0);
        EXPECT_EQ(finder.HintInfo().targetIndex, hint.target);
        EXPECT_EQ(finder.HintInfo().indexToSwap, hint.swap);
        // A special block goes off where it stands, so its hint has a target but no cell to swap
        // with.
        EXPECT_EQ(finder.HintInfo().isSpecialBlock, hint.target >= 0 && hint.swap < 0);
        EXPECT_EQ(finder.IsUniqueHint(), hint.isUnique);
    }
}

// An idle player sees a hint after a while, and the only move at once. It ends with the next swap.
TEST_F(Hints, ShowAfterAWhile) {
    // The target goes up one row, 49 - 11 = 38, and lies beside 39 there.
    static constexpr int TARGET = 49, SWAP = 38, PARTNER = 39;
    Board board(Board::Full("1 2 3 4"));
    const Ref<HintEffector> effector = GameObject::Create()->AddComponent<HintEffector>();
    const Ref<BlockAnimator> animator = Board::At(TARGET)->BlockAnimator();
    const auto isShown = [&animator] { return animator->Animator()->StateName().find("hint") != std::string::npos; };

    HintInfo hint;
    hint.SetInfo(TARGET, SWAP, {SWAP, PARTNER});
    // The last argument says whether this is the only move, and that decides how long the effect
    // waits.
    BlockBoardManager::it().HintFinder().SetHintInfo(hint, false);
    effector->StartEffect();
    // The delay is about 3 s: nothing at 2.9 s, the hint at 3.1 s.
    Wait(2.9);
    EXPECT_FALSE(isShown());
    Wait(0.2);
    EXPECT_TRUE(isShown());
    EXPECT_EQ(Board::At(PARTNER)->BlockAnimator()->Animator()->StateName(), "FX1_block1_hint1_left1")
        << "the match nods as one";
    effector->StopEffect();
    EXPECT_FALSE(isShown());

    BlockBoardManager::it().HintFinder().SetHintInfo(hint, true);
    effector->StartEffect();
    // No time has passed since the start, so a unique hint skips the delay.
    EXPECT_TRUE(isShown());
}
