/*
 * Hits honey in a short row and follows the bees that come out of it: which cells they aim at,
 * when they sting, and what they do when the board changes during their flight. Most checks read
 * the targets of the living bees at set moments, so the waits have to fall between take-off and
 * sting. The last test looks for bees and for the three honey levels in a written stage.
 */
#include "Board.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/honey/HoneyBeeBlock.h"
#include "stage/InGameFlowController.h"

namespace {

using namespace EBlockType;

class Honey : public ObstacleStage {
protected:
    // Cells 46 to 52. The bomb is a move, so the stage goes on.
    static StageData Row(std::string_view row) {
        return Board::Row("h honey\nH honey 3\nw crate 2\np pigeon\ne -1\ns bomb\n", row);
    }

    static std::set<int> Targets() {
        std::set<int> cells;
        for (const auto& bee : GameObject::FindComponents<HoneyBeeBlock>()) cells.insert(bee->TargetIndex());
        // A bee without a target has -1. As a set, the result doesn't tell how many bees share a
        // cell.
        cells.erase(-1);
        return cells;
    }
};

TEST_F(Honey, LetsTwoBeesOutWithItsLastLevel) {
    const Board board(Row("1 2 w H w 2 s"));
    Hit(49);
    Hit(49);
    Wait(1);
    EXPECT_EQ(Board::TypeAt(49), HONEY_LV_1);

    Hit(49);
    Wait(0.7);
    EXPECT_EQ(Targets(), (std::set{48, 50}));
    EXPECT_FALSE(IsAtRest());
    // The bees have chosen their crates but not reached them yet. By one second each crate has
    // lost one level.
    EXPECT_EQ(Board::TypeAt(48), WOOD_LV_1 + 1);
    Wait(0.3);
    EXPECT_EQ(Board::TypeAt(48), WOOD_LV_1);
    EXPECT_EQ(Board::TypeAt(50), WOOD_LV_1);
    Wait(1.5);
    EXPECT_TRUE(Targets().empty() && IsAtRest());
}

TEST_F(Honey, SendsBeesOnlyWhereTheyCanSting) {
    struct Case {
        const char* row;
        std::set<int> first, all;
    };
    // The honey is at 49, so 48 and 50 are the cells in question. Gaps give no target and a pigeon
    // is passed over. The cell that starts empty is no target at the hit, but is one 0.2 seconds
    // later.
    for (const Case& c :
         {Case{"1 2 . h . 2 s", {}, {}}, {"1 2 p h 1 2 s", {50}, {50}}, {"1 2 e h 1 2 s", {50}, {48, 50}}}) {
        const Board board(Row(c.row));
        Hit(49);
        EXPECT_EQ(Targets(), c.first) << c.row;
        Wait(0.2);
        EXPECT_EQ(Targets(), c.all) << c.row;
    }
}

TEST_F(Honey, BeesTurnToAnotherCellWhenTheirsCannotBeStungAnyMore) {
    const Board board(Row("1 2 p h 1 2 s"));
    Hit(49);
    Wait(0.5);
    // Cell 50 was the one possible target. Now it holds a pigeon and 48 a colour, so the bee has
    // to turn round in flight.
    const Ref<Block> spared = Board::Put(50, PIGEON_NORMAL), stung = Board::Put(48, NORMAL_3);
    ASSERT_TRUE(WaitUntil([] { return !MissionBlockManager::it().HasActiveHoneyBeeBlock(); }));
    EXPECT_TRUE(stung->IsRemoving());
    EXPECT_FALSE(spared->IsRemoving());
}

TEST_F(Honey, BeesStingACellWhoseBlocksWereJustChangingPlaces) {
    const Board board(Row("1 2 p h 1 2 s"));
    const Ref<Block> stung = Board::At(51);
    Hit(49);
    Wait(0.75);
    ASSERT_TRUE(MissionBlockManager::it().HasActiveHoneyBeeBlock());
    // The bee is bound for 50. The sting belongs to the cell, so it hits the block that has just
    // come over from 51.
    BlockSwapManager::it().SwapBlocks(50, 51, false, {});
    ASSERT_TRUE(WaitUntil([] { return !MissionBlockManager::it().HasActiveHoneyBeeBlock(); }));
    EXPECT_EQ(stung->Index(), 50);
    EXPECT_TRUE(stung->IsRemoving());
}

TEST_F(Honey, KeepsItsBeesInTheBonusPhase) {
    const Board board(Row("1 2 w h w 2 s"));
    InGameController::Instance().Flow()->SetCurrentStatus(EInGameFlowState::LASTPANG);
    Hit(49);
    Wait(0.3);
    EXPECT_TRUE(Targets().empty());
    EXPECT_EQ(Board::TypeAt(49), NOT_DEFINED);
}

TEST_F(Honey, BearsRoughPlay) {
    bool sawBee = false;
    everyFrame = [&] { sawBee = sawBee || MissionBlockManager::it().HasActiveHoneyBeeBlock(); };
    PlayRoughly(Written(39));
    EXPECT_TRUE(sawBee);
    // Relies on the honey levels being consecutive numbers.
    for (int type = HONEY_LV_1; type <= HONEY_LV_3; ++type) EXPECT_TRUE(seenBlocks.contains(type)) << type;
}

}  // namespace
