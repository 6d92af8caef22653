/*
 * Hits a cupcake in the middle of a small tray and follows it through its levels: on the way to
 * its last level it spreads covers over its four neighbours, and a hit on a cover then collects
 * it. What stands beside it decides whether it can rise, and the check for the ax has to agree
 * with that. Most cases choose the cake's level and the block to its right.
 */
#include "puzzle/obstacles/cupcakes/CupCakeBlock.h"

#include "Board.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "stage/items/InGameItemManager.h"

namespace {

using namespace EBlockType;

class CupCakes : public ObstacleStage {
protected:
    // The cells above, left, right and below, as a row is 11 cells wide.
    static constexpr int CAKE = 49, SIDES[] = {38, 48, 50, 60};

    static std::string Tray(const std::string& cake, const std::string& rightSide = "pear") {
        return "colours 1 2 3 4 5\ngoal cupcake 3\ns bomb\nC " + cake + "\nr " + rightSide + R"(
board
    o o o o o o o
    o o o o o o o
    s o o C r o o
    o o o o o o o
    o o o o o o o)";
    }

    static long CountCovers() {
        return std::ranges::count_if(SIDES, [](int cell) { return Board::TypeAt(cell) == CUP_CAKE_COVER; });
    }
};

TEST_F(CupCakes, RiseOverTheirNeighboursAndAreCollectedThroughThem) {
    ASSERT_NO_FATAL_FAILURE(Begin(Tray("cupcake 3")));
    const Ref<Block> cake = Board::At(CAKE);
    Hit(CAKE);
    Wait(0.5);
    Hit(CAKE);  // too soon
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(cake->Type(), CUP_CAKE_LV_2);

    Hit(CAKE);
    ASSERT_TRUE(WaitUntil([] { return CountCovers() == 4; }, 0.6));
    EXPECT_EQ(cake->Type(), CUP_CAKE_LV_1);

    Hit(SIDES[0]);
    ASSERT_TRUE(cake->IsRemoving());
    const InGameMissionUI& panel = *LayerManager::it().InGameMissionUI();
    Wait(1.7);
    EXPECT_EQ(CountCovers(), 0);
    // After 1.7 seconds the cake is still on its way. The panel counts it when it arrives, and by
    // then the cake hangs under the panel's own item.
    EXPECT_EQ(panel.GetMissionItemCurrentUICount(CUP_CAKE_LV_1), 0);
    Wait(0.2);
    EXPECT_EQ(panel.GetMissionItemCurrentUICount(CUP_CAKE_LV_1), 1);
    EXPECT_EQ(cake->transform->Parent(), panel.GetMissionItemTransform(CUP_CAKE_LV_1).Get());
    EXPECT_TRUE(ComesToRest());
}

TEST_F(CupCakes, AreHeldBackByWhatStandsFirm) {
    for (const char* neighbour : {"crate", "pear pretzel", "jelly"}) {
        const Board board(Tray("cupcake 2", neighbour));
        // Only the right side is blocked, so the answer is that cell, 49 + 1 = 50.
        EXPECT_EQ(Cast<CupCakeBlock>(Board::At(CAKE))->HasObstacleAroundAt(), CAKE + 1);
        EXPECT_FALSE(InGameItemManager::CheckRemovableByRemoveAtItem(CAKE)) << "an ax would be lost: " << neighbour;
        Hit(CAKE);
        Wait(1);
        EXPECT_EQ(Board::TypeAt(CAKE), CUP_CAKE_LV_2) << neighbour;
        EXPECT_TRUE(IsAtRest());
    }
}

TEST_F(CupCakes, TakeAnAxAsLongAsItChangesThem) {
    // A crate matters only when covers have to spread. Nothing spreads between three levels and
    // two, so the ax still has an effect there.
    for (const auto& [cake, neighbour] : {std::pair("cupcake 2", "pear"), {"cupcake 3", "crate"}}) {
        const Board board(Tray(cake, neighbour));
        EXPECT_TRUE(InGameItemManager::CheckRemovableByRemoveAtItem(CAKE)) << cake << " beside " << neighbour;
    }
}

// Nothing flies here, since this board has no goal panel.
TEST_F(CupCakes, LeaveNoDeadCellsBehind) {
    for (const double secondsToLastHit : {0.2, 0.5}) {  // while it rises, and after
        const Board board(Tray("cupcake 2"));
        Hit(CAKE);
        Wait(secondsToLastHit);
        Hit(CAKE);
        ASSERT_TRUE(WaitUntil(IsAtRest));
        EXPECT_EQ(MissionManager::it().GetCollectItemCount(CUP_CAKE_LV_1), 1);
        // The cake's own cell and the four that were covered must be filled again with blocks that
        // can slide.
        for (const int cell : {CAKE, SIDES[0], SIDES[1], SIDES[2], SIDES[3]})
            EXPECT_TRUE(Board::At(cell) && EBlockTypeUtil::IsSlidableBlock(Board::TypeAt(cell))) << cell;
    }
}

TEST_F(CupCakes, BearRoughPlay) {
    for (const int stage : {38, 42}) PlayRoughly(Written(stage));
    for (const int type : {CUP_CAKE_LV_1, CUP_CAKE_LV_2, CUP_CAKE_LV_3, CUP_CAKE_COVER})
        EXPECT_TRUE(seenBlocks.contains(type)) << type;
}

}  // namespace
