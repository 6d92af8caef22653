/*
 * Checks where a new special block may land. BlockLanding tells whether a cell is free, taken or
 * still moving, while ChangeBlock of the layer puts the block there, evades to another cell or
 * waits, and reports the outcome through a callback.
 */
#include "puzzle/blocks/BlockLanding.h"

#include "Board.h"
#include "Headless.h"

namespace {

using namespace EBlockType;
using enum BlockLanding::EAnswer;

class Landings : public Headless {
protected:
    // The cells 46 to 52.
    static constexpr const char* ROW = R"(
        colours 1 2 3
        s bomb
        h honey
        w crate
        p pretzel
        board
            1 s h w p 2 .)";

    static BlockLayer& Blocks() { return *LayerManager::it().BlockLayer(); }
    static int Count(int type) { return Blocks().GetBlockCountByType(type, true); }
};

TEST_F(Landings, TakeThePlaceOfOrdinaryBlocksThatRest) {
    const Board board(Board::WithoutPlants(ROW));
    for (const auto& [cell, answer] :
         {std::pair{46, FREE}, {47, FREE}, {48, TAKEN}, {49, TAKEN}, {50, TAKEN}, {51, FREE}, {52, TAKEN}, {-1, TAKEN}})
        EXPECT_EQ(BlockLanding::Ask(cell), answer) << cell;

    Board::Put(51, -1);
    EXPECT_EQ(BlockLanding::Ask(51), FREE);
    for (const int cell : {46, 48}) {
        // A block on its way out outranks the answers above: 46 was free and 48 taken, and both
        // now count as moving.
        Board::At(cell)->SetRemoving(true);
        EXPECT_EQ(BlockLanding::Ask(cell), MOVING) << cell;
    }
    EXPECT_FALSE(BlockLanding::Find(48, SPECIAL_CROSS));
}

TEST_F(Landings, WaitForWhatMovesAndEvadeWhatHasToStay) {
    const Board board(Board::WithoutPlants(ROW));
    Blocks().ChangeBlock(48, SPECIAL_CROSS);
    EXPECT_EQ(Board::TypeAt(48), HONEY_LV_1);
    // The honey stays, so the cross has to have landed on another cell.
    EXPECT_EQ(Count(SPECIAL_CROSS), 1);

    Board::Put(46, NORMAL_1)->SetRemoving(true);
    int landed = -1;
    Blocks().ChangeBlock(46, SPECIAL_MATCH_4_V, [&](Ref<Block> block) { landed = block->Index(); });
    Wait(0.5);
    EXPECT_EQ(landed, -1);
    Board::At(46)->SetRemoving(false);
    Frames(2);
    EXPECT_EQ(landed, 46);
    EXPECT_EQ(Board::TypeAt(46), SPECIAL_MATCH_4_V);
}

TEST_F(Landings, CallBackAlsoWhenTheWholeBoardIsTaken) {
    const Board board(Board::WithoutPlants("colours 1 2 3\nh honey\nw crate\nboard\n  w h w"));
    bool isAnswered = false;
    // Becomes true only if the callback comes without a block, and at once, as no frame passes
    // before the check.
    Blocks().ChangeBlock(49, SPECIAL_CROSS, [&](Ref<Block> block) { isAnswered = !block; });
    EXPECT_TRUE(isAnswered);
    EXPECT_EQ(Board::TypeAt(49), HONEY_LV_1);
}

}  // namespace
