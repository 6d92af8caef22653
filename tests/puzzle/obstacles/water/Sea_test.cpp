/*
 * Attacks shore cells on small written boards, lets time run, then checks how far the sea has
 * grown and which seals it freed. The last test plays a whole stage instead. The grid has 11
 * columns and a written board lies in its middle, so the cell below another is 11 higher.
 */
#include "Board.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/water/SealSeaController.h"

namespace {

class Sea : public ObstacleStage {
protected:
    static int FloorAt(int cell) { return LayerManager::it().BoardLayer()->GetTypeAt(cell); }
    static int Freed() { return MissionManager::it().GetCollectItemCount(EBlockType::SEAL); }
};

TEST_F(Sea, RunsThroughARowOfSealsAndFreesEachOnce) {
    // The bottom row is 58 to 62, so 59 is the s beside the water and 47 is the z above that
    // water.
    constexpr int SHORE = 59, LOCKED = 47;
    Begin(R"(
        colours 1 2 3 4 5
        goal seal 3
        w sea
        s shore
        z shore pretzel 2
        S seal
        B bomb
        board
            o o o o B
            z o o o o
            w s S S S)");
    Picture("sea_before");
    // Two attacks turn 59 into sea and make the plain cell above it, 48, a shoreline. The single
    // attack on 47 leaves it shoreline.
    for (const int cell : {SHORE, SHORE, LOCKED}) LayerManager::it().BoardLayer()->SealSeaController()->AttackAt(cell);
    Wait(0.3);
    EXPECT_EQ(FloorAt(SHORE), EBoardTileType::SEAL_SEA_START);
    EXPECT_EQ(FloorAt(48), EBoardTileType::SEAL_SHORELINE);
    EXPECT_EQ(FloorAt(LOCKED), EBoardTileType::SEAL_SHORELINE);
    EXPECT_EQ(Freed(), 1);
    // The seals come free in turn: one is counted after 0.3 s, all three by 0.75 s.
    Wait(0.45);
    EXPECT_EQ(Freed(), 3);
    Wait(1.2);
    Picture("sea_dive");

    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(LayerManager::it().InGameMissionUI()->GetMissionItemCurrentUICount(EBlockType::SEAL), 3);
    for (const int cell : {60, 61, 62}) {
        EXPECT_EQ(FloorAt(cell), EBoardTileType::SEAL_SEA_START);
        EXPECT_TRUE(Board::At(cell) && Board::TypeAt(cell) != EBlockType::SEAL) << cell;
    }
}

// The sand may have come under a box that had a seal in it.
TEST_F(Sea, FetchesASealThatLiesOnTheSand) {
    const Board board("colours 1 2 3\ngoal seal 1\nw sea\ns shore\nS shore seal\nB bomb\nboard\n  w s S o B");
    LayerManager::it().BoardLayer()->SealSeaController()->AttackAt(48);
    Wait(0.5);
    EXPECT_EQ(Freed(), 1);
    EXPECT_EQ(FloorAt(49), EBoardTileType::SEAL_SEA_START);
}

TEST_F(Sea, FetchesALockedSealWhenItsLockHasGone) {
    const Board board(Board::WithoutPlants(R"(
        colours 1 2 3
        goal seal 1
        w sea
        s shore
        L seal pretzel
        B bomb
        board
            B . . . . . .
            w s L 1 2 3 1
            . . . . . . .)"));
    LayerManager::it().BoardLayer()->SealSeaController()->AttackAt(47);
    Wait(1);
    EXPECT_EQ(Freed(), 0);
    // The seal at 48 is still locked. This throw in its row takes the pretzel off, and the shore
    // gets no second attack.
    Throw(EBlockType::SPECIAL_MATCH_4_H, 50);
    Wait(2);
    EXPECT_EQ(Freed(), 1);
    EXPECT_EQ(FloorAt(48), EBoardTileType::SEAL_SEA_START);
}

TEST_F(Sea, ComesToLandThatIsBaredLater) {
    const Board board(Board::WithoutPlants(R"(
        colours 1 2 3
        goal seal 1
        w sea
        s shore
        i ice 1
        I ice seal
        B bomb
        board
            B I . . .
            w s i 2 3)"));
    LayerManager::it().BoardLayer()->SealSeaController()->AttackAt(48);
    Wait(1);
    ASSERT_EQ(FloorAt(49), EBoardTileType::ICE_LV_1);
    // 49 is the ice beside the shore, 37 the ice with the seal above the shore. Once both are bare
    // the sea goes on without a new attack.
    for (const int cell : {49, 37}) LayerManager::it().BoardLayer()->RemoveAt(cell);
    Wait(1);
    EXPECT_EQ(FloorAt(49), EBoardTileType::SEAL_SHORELINE);
    EXPECT_EQ(Freed(), 1);
}

TEST_F(Sea, BearsRoughPlayBesidePaint) {
    int freed = 0, frames = 0;
    everyFrame = [&] {
        if (++frames == 700) Picture("sea");
        freed = std::max(freed, Freed());
    };
    PlayRoughly(Written(55), 1, 2);
    EXPECT_GT(freed, 0);
}

}  // namespace
