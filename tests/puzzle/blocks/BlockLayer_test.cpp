/*
 * Tests the table that says which block lies on which cell, and how it stays in step with the
 * index that each block keeps itself. Entries are set, swapped, emptied, carried by water and
 * cleared. Then the tests look at the table, at the block's index and at its parent, which tells
 * whether it went back to a pool. The rules for two blocks on one cell are shared by the program,
 * so the fixture resets them.
 */
#include "puzzle/blocks/BlockLayer.h"

#include "Board.h"
#include "Headless.h"
#include "data/statics/Statics.h"
#include "puzzle/blocks/BlockExceptionManager.h"
#include "puzzle/board/Coordinate.h"

namespace {

class Blocks : public Headless {
protected:
    // The manager has to read the emptied table as well, or the rules of this test would still
    // hold in the next one.
    ~Blocks() override {
        Statics::Instance().systems.Clear();
        BlockExceptionManager::it().SetPriorityExceptionRemoval();
    }

    static void UseRules(std::string rules) {
        auto row = std::make_shared<ServerStatics::Systems>();
        row->value = std::move(rules);
        Statics::Instance().systems.Set("ingame_priority_to_remove_block_on_exception", row);
        BlockExceptionManager::it().SetPriorityExceptionRemoval();
    }
    static BlockLayer& Layer() { return *LayerManager::it().BlockLayer(); }
    static Ref<Block> Make(int index, int type) { return InGameObjectPoolManager::it().GetBlockAt(index, type); }
    // A block on the board hangs under the layer, so another parent means that it has been given
    // back.
    static bool IsPooled(const Ref<Block>& block) { return block->transform->Parent() != Layer().transform; }

    static constexpr const char* COLOURS = R"(
        colours 1 2 3 5
        board
            1 2 . 3
            2 1 5 2
            1 2 3 1)";
};

TEST_F(Blocks, TheFirstBoardIsThatOfTheStage) {
    const Board board(COLOURS);
    const int first = Coordinate::GetCenterIndex();
    int blocks = 0;
    for (int index = 0; index < BoardSize::cells; ++index) {
        const Ref<Block> block = Layer().GetBlockAt(index);
        if (!block) continue;
        ++blocks;
        EXPECT_EQ(block->Index(), index);
        EXPECT_EQ(Vector2(block->transform->LocalPosition()), Coordinate::ToBlockPosition(index));
    }
    EXPECT_EQ(blocks, 11);
    EXPECT_TRUE(Layer().IsStable());
    EXPECT_TRUE(Layer().GetBlockAt(first));
    // Indices outside the board give no block and type -1 instead of reading past the table.
    for (int index : {-1, 99, 1005, 4000}) {
        EXPECT_FALSE(Layer().GetBlockAtOrMovingTo(index)) << index;
        EXPECT_EQ(Layer().GetBlockTypeAtOrMovingTo(index), -1) << index;
    }
}

TEST_F(Blocks, OfTwoBlocksOnACellOneGoes) {
    const Board board(COLOURS);
    const int cell = Coordinate::GetCenterIndex();

    Ref<Block> old = Layer().GetBlockAt(cell), next = Make(cell, 3);
    Layer().SetBlockAt(cell, next);
    ExpectLog(ELog::WARNING, "우선순위에 따라 강제로 블록을 제거합니다. " + std::to_string(old->Type()) +
                                 " -> 3 - INDEX : " + std::to_string(cell));
    EXPECT_EQ(Layer().GetBlockAt(cell), next);
    EXPECT_TRUE(IsPooled(old));

    UseRules("3>*");
    // Now 3 beats everything, so this time the newcomer is given back and the entry stays as it
    // was.
    const Ref<Block> loser = Make(cell, 5);
    Layer().SetBlockAt(cell, loser);
    EXPECT_EQ(Layer().GetBlockAt(cell), next);
    EXPECT_TRUE(IsPooled(loser));

    // With equal types the entry passes to the new block, but the old one is not given back.
    const Ref<Block> equal = Make(cell, 3);
    Layer().SetBlockAt(cell, equal);
    ExpectLog(ELog::WARNING, "두 블록의 우선순위가 같아 그대로 둠");
    EXPECT_EQ(Layer().GetBlockAt(cell), equal);
    EXPECT_FALSE(IsPooled(next));
}

TEST_F(Blocks, ACellIsFreedOfABlockThatBelongsElsewhere) {
    const Board board(COLOURS);
    const int cell = Coordinate::GetCenterIndex();
    for (const bool asksForStability : {false, true}) {
        const Ref<Block> block = Make(cell, 2);
        // Empties the cell first, so that setting the block does not set off the choice between
        // two.
        Layer().SetNullAt(cell, nullptr, true);
        Layer().SetBlockAt(cell, block);
        // Table and block now disagree. Either question below has to notice it, drop the entry and
        // give the block back.
        block->SetIndex(cell + 1);
        if (asksForStability) EXPECT_FALSE(Layer().IsStableAt(cell));
        else EXPECT_FALSE(Layer().GetBlockAtOrMovingTo(cell));
        EXPECT_FALSE(Layer().GetBlockAt(cell));
        EXPECT_TRUE(IsPooled(block));
    }

    const Ref<Block> tram = Make(cell, 2);  // its cars are moved by it
    tram->SetType(EBlockType::TRAM);
    Layer().SetBlockAt(cell, tram);
    tram->SetIndex(cell + 1);
    EXPECT_EQ(Layer().GetBlockAtOrMovingTo(cell), tram);
    EXPECT_TRUE(Layer().IsStableAt(cell));
}

TEST_F(Blocks, ABlockLeavesOnlyItsOwnEntry) {
    const Board board(COLOURS);
    const int cell = Coordinate::GetCenterIndex();
    const Ref<Block> block = Layer().GetBlockAt(cell), other = Layer().GetBlockAt(cell + 1);
    // The entry holds block, not other, so nothing happens. After the swap the same call names the
    // right block and empties the cell.
    Layer().SetNullAt(cell, other, false);
    EXPECT_EQ(Layer().GetBlockAt(cell), block);
    Layer().SwapBlock(cell, cell + 1);
    EXPECT_EQ(Layer().GetBlockAt(cell), other);
    EXPECT_EQ(block->Index(), cell + 1);
    Layer().SetNullAt(cell, other, false);
    EXPECT_FALSE(Layer().GetBlockAt(cell));
}

TEST_F(Blocks, BoxesCountAsWhatTheyHold) {
    const Board board(COLOURS);
    const int cell = Coordinate::GetCenterIndex();
    StageDataManager::it().stageData.missionObjectData.deliveryBoxDatas = {{cell, {5}}, {cell + 1, {5, 6}}};
    Layer().GetBlockAt(cell)->SetType(EBlockType::DELIVERY_BOX_LV_1);
    Layer().GetBlockAt(cell + 1)->SetType(EBlockType::DELIVERY_BOX_LV_2);
    // Two boxes list a 5, yet only one of them adds to the count. Asking for DELIVERY_BOX_LV_2 as
    // well adds one more.
    const int before = Layer().GetBlockCountByType(5, false);
    EXPECT_EQ(Layer().GetCurrentBlockCount(5), before + 1);
    EXPECT_EQ(Layer().GetCurrentBlockCount({5, EBlockType::DELIVERY_BOX_LV_2}), before + 2);

    Layer().GetBlockAt(cell)->SetRemoving(true);
    EXPECT_EQ(Layer().GetCurrentBlockCount(5), before + 1) << "what is in a box that opens comes out soon";
    EXPECT_FALSE(Layer().HasBlockByType(EBlockType::DELIVERY_BOX_LV_1));
}

TEST_F(Blocks, WaterCarriesAndSwallowsBlocks) {
    const Board board(COLOURS);
    const int cell = Coordinate::GetCenterIndex();
    const Ref<Block> block = Layer().GetBlockAt(cell), next = Layer().GetBlockAt(cell + 1);
    Layer().SetNullAt(cell + 1, next, false);
    // The old entry is gone at once, while the new one is checked after 0.3 seconds, when the flow
    // of 0.2 is over.
    Layer().FlowBlock(cell, cell + 1, 0.2f);
    EXPECT_FALSE(Layer().GetBlockAt(cell));
    Wait(0.3);
    EXPECT_EQ(Layer().GetBlockAt(cell + 1), block);
    EXPECT_EQ(Vector2(block->transform->LocalPosition()), Coordinate::ToBlockPosition(cell + 1));

    Layer().Sink(cell + 1);
    EXPECT_TRUE(block->IsRemoving());
    Wait(0.2);
    EXPECT_TRUE(IsPooled(block));
    EXPECT_FALSE(Layer().GetBlockAt(cell + 1));
}

TEST_F(Blocks, NoBlockEmptiesACell) {
    const Board board(COLOURS);
    const int cell = Coordinate::GetCenterIndex();
    const Ref<Block> block = Layer().GetBlockAt(cell);
    // Null drops the entry but does not give the block back, so whoever holds it still has to see
    // to it.
    Layer().SetBlockAt(cell, nullptr);
    EXPECT_FALSE(Layer().GetBlockAt(cell));
    EXPECT_FALSE(IsPooled(block));
}

TEST_F(Blocks, TheEndOfAStageTakesAllBlocksBack) {
    std::vector<Ref<Block>> blocks;
    {
        const Board board(COLOURS);
        const int cell = Coordinate::GetCenterIndex();
        // The third block was never entered in the table, yet Clear has to take it back too.
        blocks = {Layer().GetBlockAt(cell), Layer().GetBlockAt(cell + 1), Make(cell, 3)};
        // Would run for 5 seconds and is cut off by Clear. The wait of 6 would show a late
        // arrival.
        Layer().FlowBlock(cell, cell + 11, 5);
        Layer().Clear();
        for (const auto& block : blocks) EXPECT_TRUE(IsPooled(block));
        EXPECT_FALSE(Layer().IsStable());
        Wait(6);  // nothing of the flow is left
        EXPECT_FALSE(Layer().GetBlockAt(cell + 11));
    }
}

}  // namespace
