/*
 * Takes blocks from the factory, gives them back and checks which ones return, in what state and
 * when. A block is either out on the board with its cell as index, or waits in a pool with index
 * -1. Blocks can also go back after a delay, so the tests let time pass, take a block anew or
 * clear the pools while such a return is still due.
 */
#include "puzzle/blocks/BlockFactory.h"

#include <algorithm>
#include <set>

#include "Board.h"
#include "Headless.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/EmptyChildBlock.h"
#include "puzzle/obstacles/remotecontrol/RCReceiverBlock.h"

namespace {

class BlockFactoryTest : public Headless {
protected:
    static BlockFactory& Factory() { return InGameObjectPoolManager::it().BlockFactory(); }

    // Blocks that wait in a pool count too, so the number grows only when a new one is made.
    static int CountBlocks() { return int(GameObject::FindComponents<Block>(true).size()); }

    Board board{R"(
        colours 2 5
        board
            2 5 2
            5 2 5)"};
};

TEST_F(BlockFactoryTest, BlocksComeBackInTheOrderInWhichTheyLeft) {
    const Ref<Block> first = Factory().GetBlockAt(30, 2), second = Factory().GetBlockAt(31, 2);
    EXPECT_NE(first, second);
    EXPECT_EQ(first->Index(), 30);
    EXPECT_EQ(first->transform->Parent(), LayerManager::it().BlockLayer()->transform);
    // Cell 30 is column 8 of row 2 on a board 11 cells wide, which gives 766 and 452.
    EXPECT_EQ(Vector2(first->transform->LocalPosition()), Vector2(238 + 8 * 66, 584 - 2 * 66));
    EXPECT_LT(second->transform->LocalPosition().z, first->transform->LocalPosition().z);  // in front

    Factory().PushBlock(second);
    Factory().PushBlock(first);
    Factory().PushBlock(second);  // lies there already
    EXPECT_EQ(first->Index(), -1);
    EXPECT_EQ(Vector2(first->transform->LocalPosition()), Vector2(3408, 0));

    // The colours share a pool. What lay there before comes first.
    std::vector<Ref<Block>> taken;
    const int made = CountBlocks();
    while (CountBlocks() == made) taken.push_back(Factory().GetBlockAt(30, 5));
    // Counts from the front of what was drawn. If 8 other blocks waited, second comes at 8, first
    // at 9 and the new one at 10, so first is at the size 11 less 2.
    const auto at = [&](const Ref<Block>& block) {
        return std::find(taken.begin(), taken.end(), block) - taken.begin();
    };
    EXPECT_EQ(at(second) + 1, at(first));
    EXPECT_EQ(at(first), long(taken.size()) - 2);  // and the last one is new
    EXPECT_EQ(second->Type(), 5);
}

TEST_F(BlockFactoryTest, AnyColourMeansOneOfTheStage) {
    std::set<int> types;
    for (int i = 0; i < 40; ++i) types.insert(Factory().GetBlockAt(40, EBlockType::RANDOM)->Type());
    EXPECT_EQ(types, std::set<int>({2, 5}));
}

TEST_F(BlockFactoryTest, TypesWithoutATemplateGiveNothing) {
    for (int type : {-5, 104, 111, 206, 312, 9999}) {
        EXPECT_FALSE(Factory().GetBlockAt(0, type));
        ExpectLog(ELog::ERROR, "Not defined type - " + std::to_string(type));
    }
}

TEST_F(BlockFactoryTest, WhatNobodyHasDrawnYetWorksAllTheSame) {
    const Ref<Block> bomb = Factory().GetBlockAt(12, EBlockType::SPECIAL_DOUBLE_BOMB_LV_2);
    ASSERT_TRUE(bomb);
    bomb->Animate(EBlockAnimationType::IDLE);
    EXPECT_TRUE(bomb->GetMainRenderer());
    EXPECT_TRUE(Cast<EmptyChildBlock>(Factory().GetBlockAt(13, EBlockType::EMPTY_BLOCK)));
}

TEST_F(BlockFactoryTest, TheEndOfAStageLeavesAsManyAsItSays) {
    std::vector<Ref<Block>> blocks;
    for (int i = 0; i < 40; ++i) blocks.push_back(Factory().GetBlockAt(i, 2));
    for (const Ref<Block>& block : blocks) Factory().PushBlock(block);

    // The table is filled before the first Clear, so CountBlocks() there still sees all blocks.
    // Each case works on what the one before has left.
    const struct {
        InGameManagerHandler::EClearType type;
        int left;
    } cases[] = {
        {InGameManagerHandler::EClearType::REMAIN_ALL, CountBlocks()},
        {InGameManagerHandler::EClearType::REMAIN_MIN_COUNT, 20 + 5 * 4},  // colours, and 4 of each special block
        {InGameManagerHandler::EClearType::REMOVE_ALL, 0}};
    for (auto [type, left] : cases) {
        InGameManagerHandler::it().Clear(type);
        EXPECT_EQ(CountBlocks(), left);
        EXPECT_EQ(BlockFactory::TEST_BLOCK_ID, 0);
    }
}

TEST_F(BlockFactoryTest, ABlockOnItsWayBackIsNotTakenFromTheBoardLater) {
    InGameObjectPoolManager& pools = InGameObjectPoolManager::it();
    const auto isPooled = [](const Ref<Block>& block) { return block->Index() < 0; };
    const Ref<Block> first = Factory().GetBlockAt(30, 101), second = Factory().GetBlockAt(31, 101);
    pools.PushBlock(first, 0.5f);
    pools.PushBlock(second, 2);
    Wait(0.45);
    EXPECT_FALSE(isPooled(first));
    Wait(0.1);
    EXPECT_TRUE(isPooled(first));

    // The push due after 2 seconds is still waiting when the block goes back at once and is taken
    // anew. It must not fetch the block a second time, so the wait of 3 seconds runs past it.
    pools.PushBlock(second, 0);
    for (int i = 0; i < 4; ++i) Factory().GetBlockAt(32 + i, 101);
    EXPECT_FALSE(isPooled(second));  // it serves again
    Wait(3);
    EXPECT_FALSE(isPooled(second));

    pools.PushBlock(second, 1);
    // Does not wait for the second to pass: what was on its way is in the pool at once.
    pools.Clear();  // the end of the stage
    EXPECT_TRUE(isPooled(second));
}

TEST_F(BlockFactoryTest, BlocksDestroyedMeanwhileAreForgotten) {
    const Ref<Block> block = Factory().GetBlockAt(30, 2);
    Factory().PushBlock(block);
    // This also hits the block given back just before, so the factory has to pass over destroyed
    // ones in its pool.
    for (const Ref<Block>& pooled : GameObject::FindComponents<Block>(true)) GameObject::Destroy(pooled->gameObject);
    const Ref<Block> next = Factory().GetBlockAt(30, 2);
    ASSERT_TRUE(next);
    EXPECT_EQ(next->Type(), 2);
}

}  // namespace
