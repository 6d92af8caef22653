/*
 * Checks where popping blocks may land and how they jump there, on one row that mixes free colours
 * with cells that can't take anything. The target tests ask the controller and narrow the choice
 * step by step, so their order matters. The jump test lets one block land and ends the other's
 * flight by clearing the controller.
 */
#include "puzzle/obstacles/machines/InGamePoppingBlockController.h"

#include <algorithm>

#include "Board.h"
#include "Headless.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"

namespace {

using Cells = std::vector<int>;

class PoppingBlocks : public Headless {
protected:
    // Cells 45 to 53. Only the first two and the last one can take anything.
    const Board board{R"(
        colours 1 2 3
        w crate
        p pretzel
        b wrap
        s bomb
        h cross
        board
            1 2 w p b s h . 3)"};
    // Declared after the board, so it is fetched when the board has been built.
    InGamePoppingBlockController& controller = *InGameController::Instance().PoppingBlockController();

    static Cells Sorted(Cells cells) {
        std::ranges::sort(cells);
        return cells;
    }
};

TEST_F(PoppingBlocks, LandOnFreeColoursAndPreferTheirOwnCells) {
    constexpr int PAPER = EBlockType::BOOK_PAPER;
    // A count of 0 sets no limit.
    EXPECT_EQ(Sorted(controller.GetTargetIndice(PAPER, 0, {})), (Cells{45, 46, 53}));
    EXPECT_EQ(controller.GetTargetIndice(PAPER, 2, {}).size(), 2u);
    // Of the wanted cells, 47 has a crate and 46 is named twice, so one remains, and it isn't
    // topped up to three. If none of them will do, as with 47 and 48, the whole board is searched,
    // except for the cells ruled out.
    EXPECT_EQ(controller.GetTargetIndice(PAPER, 3, {46, 46, 47}, {}), Cells{46});
    EXPECT_EQ(Sorted(controller.GetTargetIndice(PAPER, 3, {47, 48}, {45})), (Cells{46, 53}));

    BlockStableJudgeManager::it().SetAsBusy(53, true, EBlockBusyBy::UNDEFINED);
    StageDataManager::it().stageData.AddCleanerForbiddenIndex(46);
    // With 45 ruled out and 53 busy, 46 is left. The cleaner's ban doesn't bind the paper, but it
    // does bind the point attacker, which gets -1.
    EXPECT_EQ(controller.GetTargetIndex(PAPER, {45}), 46);
    EXPECT_EQ(controller.GetTargetIndex(EBlockType::SPECIAL_POINT_ATTACKER, {45}), -1);

    Board::At(50)->SetRemoving(true);
    EXPECT_TRUE(controller.CheckInvalidTarget(EBlockType::CHEESE_BALL, 50, {}));
    EXPECT_FALSE(controller.CheckInvalidTarget(EBlockType::POPCORN, 50, {}));
}

TEST_F(PoppingBlocks, JumpHigherInLowerRowsAndEndWithTheStage) {
    std::vector<float> heights;
    for (int row = 0; row < 9; ++row) heights.push_back(controller.GetJumpHeight(row * 11));
    EXPECT_EQ(heights, (std::vector<float>{15, 20, 25, 30, 35, 40, 40, 45, 50}));

    const Ref<Block> quick = InGameObjectPoolManager::it().GetBlockAt(45, 1);
    const Ref<Block> slow = InGameObjectPoolManager::it().GetBlockAt(45, 1);
    int landings = 0;
    controller.Jump(*quick, 53, 0.3f, [&] { ++landings; });
    controller.Jump(*slow, 53, 2, [&] { ++landings; });
    Wait(0.5);
    EXPECT_EQ(Vector2(quick->transform->LocalPosition()), Coordinate::ToBlockPosition(53));

    controller.Clear();
    Wait(2);
    EXPECT_TRUE(quick);
    // Clearing destroys a block in mid-air and drops its callback, while the landed one stays.
    EXPECT_FALSE(slow);
    EXPECT_EQ(landings, 1);
}

}  // namespace
