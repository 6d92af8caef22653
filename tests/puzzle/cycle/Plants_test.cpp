/*
 * Tries the sources of new blocks at the edge of the board: which types a plant hands out in
 * rotation or by chance, how limits and goals hold a type back, how new blocks fade in, and how
 * limited blocks are spread over the turns. A plant is built from its data and a map of limits,
 * and each GetNextType moves it on. The fading needs a running board, with blocks made by
 * BlockPlantManager and returned to a pool, so frames have to pass between a change and its
 * effect.
 */
#include "Board.h"
#include "Headless.h"
#include "engine/interface/CanvasGroup.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/cycle/BlockPlant.h"
#include "puzzle/cycle/BlockPlantManager.h"
#include "puzzle/cycle/MaxBlockController.h"
#include "stage/InGameTurnCounter.h"

namespace {

class Plants : public Headless {
protected:
    static constexpr const char* STAGE = R"(
        colours 1 2 3 4 5
        turns 30
        board
            o o o o o o o o o o o
            o o o o o o o o o o o
            o o o o o o o o o o o)";

    static std::vector<int> Next(BlockPlant& plant, int count) {
        std::vector<int> types;
        while (count-- > 0) types.push_back(plant.GetNextType());
        return types;
    }
    // The plant sits at 1003, above cell 3, so the fading tests can put it in the place of the one
    // they remove there.
    static BlockPlantData Data(std::vector<int> list, std::vector<float> ratio = {},
                               std::vector<BlockPlantData::Window> windows = {}) {
        BlockPlantData data;
        data.index = 1003;
        data.gravity = EDirection::BOTTOM;
        data.list = std::move(list);
        data.ratio = std::move(ratio);
        data.turnBasedRatio = std::move(windows);
        return data;
    }
};

TEST_F(Plants, GrowWhatTheirListSays) {
    const BlockPlant::MaxCount noLimits;
    BlockPlant rotating(Data({1, 2, 3}), noLimits);
    EXPECT_EQ(Next(rotating, 5), (std::vector{1, 2, 3, 1, 2}));
    // After five blocks the third entry of the list is due.
    EXPECT_EQ(rotating.GetNextPosition(), 3);

    // An empty list yields 0 for each block. A single weight doesn't fit two types, so that ratio
    // is ignored and the list rotates; with the weight in force no 2 would come.
    BlockPlant free(Data({}), noLimits), unequal(Data({1, 2}, {1}), noLimits);
    EXPECT_EQ(Next(free, 2), (std::vector{0, 0}));
    EXPECT_EQ(Next(unequal, 3), (std::vector{1, 2, 1}));

    // By chance from the fifth block on; the rotation stands still meanwhile and goes on after it.
    BlockPlant later(Data({1, 2, 3}, {0, 0, 1}, {{5, 8}}), noLimits);
    // All the weight is on the third type, so chance gives a certain 3 for blocks 5 to 8. The
    // rotation stopped after its second 1, so block 9 is a 2.
    EXPECT_EQ(Next(later, 10), (std::vector{1, 2, 3, 1, 3, 3, 3, 3, 2, 3}));

    BlockPlant even(Data({1, 2}, {0.5f, 0.5f}, {{1, 9999}}), noLimits);
    const std::vector<int> types = Next(even, 1000);
    // For 1000 even draws the standard deviation is about 16, so 60 leaves nearly four of them on
    // either side.
    EXPECT_NEAR(double(std::ranges::count(types, 1)), 500, 60);
}

// While the board has as many as the stage allows, or as its goal still needs, the others take the chance of a type.
TEST_F(Plants, KeepToTheLimitsOfTheStage) {
    struct Case {
        int goal, limit, onBoard;
        bool comes;
    };
    constexpr int LIMITED = EBlockType::SPECIAL_CROSS;
    // The smaller of goal and limit is the bound: with goal 2 and limit 3, two on the board
    // already hold the type back. A goal of 0 stops it from the start.
    for (const Case& c : {Case{9, 3, 2, true}, {9, 3, 3, false}, {2, 3, 2, false}, {0, 3, 0, false}}) {
        StageData stage = Board::Read(STAGE);
        stage.missionData.SetCollectItem(LIMITED, c.goal);
        for (int cell = 0; cell < c.onBoard; ++cell) stage.SetBlockDataAt(33 + cell, LIMITED);
        const Board board(stage);
        const BlockPlant::MaxCount limits = {{LIMITED, c.limit}};
        // A ratio without windows applies from the first block. All the weight is on the limited
        // type, so a 1 shows that this type was held back.
        BlockPlant plant(Data({1, LIMITED}, {0, 1}), limits);
        EXPECT_EQ(plant.GetNextType(), c.comes ? LIMITED : 1) << c.goal << " " << c.limit << " " << c.onBoard;
    }
}

// They may have to wait outside the board, and some are removed before they have come in.
TEST_F(Plants, LetBlocksComeIntoViewOnTheirWayIn) {
    using namespace EBlockType;
    for (const int type : {int(NORMAL_1), int(HONEY_LV_3), int(CHEESE_BALL), int(BABY_BLOCK_START)}) {
        SCOPED_TRACE(type);
        StageData stage = Board::Read(STAGE);
        stage.RemoveBlockPlantDataAt(1003);
        stage.AddBlockPlantData(Data({type}));
        const Board board(stage);
        const auto alphaAfter = [](const auto& change) {
            const Ref<Block> block = BlockPlantManager::it().CreateNewBlock(1003, 3);
            const auto fading = block->GetComponent<CanvasGroup>();
            // The block isn't moved meanwhile, so time alone must not make it visible.
            Wait(0.5);
            EXPECT_EQ(fading->alpha, 0);
            change(*block);
            Frames(2);
            // The component may be gone once the block is in full view, so a missing one counts as
            // alpha 1.
            return fading ? fading->alpha : 1;
        };
        const auto falls = [](float way) {
            // The inner function runs after falls has returned, so it has to hold way by value.
            return [way](Block& block) {
                block.transform->SetLocalPosition(block.transform->LocalPosition() - Vector3(0, way, 0));
            };
        };
        EXPECT_FLOAT_EQ(alphaAfter(falls(30)), 0.5f);
        EXPECT_EQ(alphaAfter(falls(66)), 1);
        // A block that is removed or goes back to the pool on its way in must not stay
        // transparent.
        EXPECT_EQ(alphaAfter([](Block& block) { block.SetRemoving(true); }), 1);
        EXPECT_EQ(alphaAfter([](Block& block) { InGameObjectPoolManager::it().PushBlock(&block, 0); }), 1);
    }
}

// Its pool may give a block out again in the same frame.
TEST_F(Plants, LetAReusedBlockComeIntoViewAnew) {
    StageData stage = Board::Read(STAGE);
    stage.RemoveBlockPlantDataAt(1003);
    stage.AddBlockPlantData(Data({EBlockType::HONEY_LV_3}));
    const Board board(stage);
    const Ref<Block> block = BlockPlantManager::it().CreateNewBlock(1003, 3);
    Frames(2);
    InGameObjectPoolManager::it().PushBlock(block, 0);
    // Unless the pool hands out the very same block, the rest would say nothing about reuse.
    ASSERT_EQ(BlockPlantManager::it().CreateNewBlock(1003, 3), block);
    Frames(2);
    ASSERT_TRUE(block->GetComponent<CanvasGroup>());
    // The second entry starts invisible again, whatever the first one left behind, and the group
    // goes once the block has fallen far enough.
    EXPECT_EQ(block->GetComponent<CanvasGroup>()->alpha, 0);
    block->transform->SetLocalPosition(block->transform->LocalPosition() - Vector3(0, 66, 0));
    Frames(2);
    EXPECT_FALSE(block->GetComponent<CanvasGroup>());
}

class LimitedBlocks : public Plants {
protected:
    // The limit is set for level 1, but what comes in is level 3.
    static constexpr int HONEY = EBlockType::HONEY_LV_1, STRONGEST_HONEY = EBlockType::HONEY_LV_3;

    // What comes in at one plant while so many turns are left; nothing of it reaches the board.
    static std::vector<int> Created(int turnsLeft, int limit, int count) {
        StageData stage = Board::Read(STAGE);
        stage.turnCount = turnsLeft;
        stage.missionData.SetMaxBlockCount(HONEY, limit);
        const Board board(stage);
        // Turns and limit are in the stage before the Board is built, and Init comes after both.
        MaxBlockController controller;
        controller.Init();
        std::vector<int> types;
        while (count-- > 0) types.push_back(controller.GetBlockType(1003));
        return types;
    }
};

TEST_F(LimitedBlocks, ComeInSpreadOverTheTurns) {
    EXPECT_EQ(Created(30, 0, 5), std::vector(5, 0));
    // Of 100 blocks with 30 turns left just a few are limited ones, the first of them at once.
    // Doubling the limit from 5 to 10 adds a single one.
    for (const auto& [limit, most] : {std::pair(5, 3), {10, 4}, {11, 5}}) {
        const std::vector<int> types = Created(30, limit, 100);
        EXPECT_EQ(types.front(), STRONGEST_HONEY);
        EXPECT_EQ(std::ranges::count(types, STRONGEST_HONEY), most) << limit;
    }
    // With four turns left they crowd in: three, then a 0, and so on. Seven of nine is more than
    // the limit of 5, but none of them reaches the board and no turn passes.
    EXPECT_EQ(Created(4, 5, 9), (std::vector{STRONGEST_HONEY, STRONGEST_HONEY, STRONGEST_HONEY, 0, STRONGEST_HONEY,
                                             STRONGEST_HONEY, STRONGEST_HONEY, 0, STRONGEST_HONEY}));
}

}  // namespace
