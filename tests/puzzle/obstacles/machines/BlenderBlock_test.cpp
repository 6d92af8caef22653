/*
 * Puts apples near blenders and counts the cups that come out, both in the mission's count and on
 * the panel, which follows later. The stages leave colour 1 out, so the apples are those that the
 * test places itself. A blender first marks its cell as busy and takes the block a moment later.
 * Several tests step into that gap with a falling block, flowing water or the bonus phase.
 */
#include "Board.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/water/WaterwayController.h"
#include "stage/InGameFlowController.h"

namespace {

class Blenders : public ObstacleStage {
protected:
    static int Cups() { return MissionManager::it().GetCollectItemCount(EBlockType::BLENDER_RESULT); }
    static int CupsShown() {
        return LayerManager::it().InGameMissionUI()->GetMissionItemCurrentUICount(EBlockType::BLENDER_RESULT);
    }
};

TEST_F(Blenders, MakeOneCupOfEachFreeBlockOfTheirColour) {
    // The blenders are at 47 and 49. An apple goes above the second at 38 and one between both at
    // 48. The one at 40 is out of reach, and the one at 58 is near enough but held by a pretzel.
    constexpr int CORNER = 36, BETWEEN = 48, FAR = 40, HELD = 58;
    Begin(R"(
        colours 2 3 4 5 6
        goal juice 9
        A blender 1
        h apple pretzel
        B bomb
        board
            o o o o o
            A o A o o
            h o o o B)");
    const Ref<Block> far = Board::Put(FAR, EBlockType::NORMAL_1), held = Board::At(HELD);
    Board::Put(CORNER + 2, EBlockType::NORMAL_1);
    Board::Put(BETWEEN, EBlockType::NORMAL_1);
    Wait(0.1);
    EXPECT_FALSE(BlockStableJudgeManager::it().IsStableAt(BETWEEN));
    EXPECT_EQ(Cups(), 0);
    Wait(0.35);
    Picture("blender_cut");
    // Cell 48 lies beside both blenders but gives a single cup, so with 38 there are two.
    EXPECT_EQ(Cups(), 2);
    EXPECT_EQ(CupsShown(), 0);
    Wait(1.6);
    Picture("blender_cup");
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(CupsShown(), 2);
    EXPECT_EQ(far->Type(), EBlockType::NORMAL_1);
    EXPECT_EQ(Board::At(HELD), held);

    // The hit breaks the pretzel, which makes its apple free for the blender above.
    Hit(HELD);
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(CupsShown(), 3);
}

// A broken pretzel lets its block fall a moment later, and the blender may be quicker.
TEST_F(Blenders, KeepABlockThatWasAboutToFall) {
    constexpr int HELD = 37, BELOW = 48;
    const Board board(
        Board::WithoutPlants("colours 2 3 4\ngoal juice 9\nA blender 1\nh apple pretzel\nw crate\nB bomb\n"
                             "board\n  A h w B\n  w 2 w 3"));
    Board::Put(BELOW, -1);
    Hit(HELD);
    Wait(3);
    EXPECT_EQ(Cups(), 1);
    // The apple has become the cup, and nothing refills the two cells.
    EXPECT_FALSE(Board::At(HELD) || Board::At(BELOW));
}

constexpr const char* ON_A_WATERWAY = R"(
    colours 2 3 4 5 6
    goal juice 9
    A blender 1
    B bomb
    board
        o o o o o o B
        o A o o o o o
        o o o o o o o
    waterway
        . . . . . . .
        . > > > > . .
        . . . . . . .)";

TEST_F(Blenders, LetGoOfABlockThatTheWaterTakesFirst) {
    const Board board(ON_A_WATERWAY);
    const Ref<Block> apple = Board::Put(48, EBlockType::NORMAL_1);
    Frames(2);
    // Two frames are enough for the blender to notice the apple, but not to take it. The water
    // then carries both one cell on, to 48 and 49, and the first attempt must not yield a cup.
    ASSERT_TRUE(InGameController::Instance().Facility()->Waterway()->Proccess());
    Wait(0.3);
    EXPECT_EQ(Cups(), 0);
    Wait(2);
    EXPECT_EQ(Cups(), 1) << "they lie side by side again";
    for (const int cell : {47, 48, 49, 50}) EXPECT_TRUE(Board::At(cell) && Board::At(cell) != apple) << cell;
}

TEST_F(Blenders, TakeFromWhereTheWaterHasCarriedThem) {
    Begin(ON_A_WATERWAY);
    FollowHint();
    ASSERT_TRUE(ComesToRest());
    ASSERT_EQ(Board::TypeAt(48), EBlockType::BLENDER_1);

    // Blenders also reach diagonally. Cell 57 touches a corner of 47, where the blender was, and
    // 38 a corner of 48, where it is now. Only the second apple may go.
    const Ref<Block> leftBehind = Board::Put(57, EBlockType::NORMAL_1);
    Board::Put(38, EBlockType::NORMAL_1);
    Wait(0.5);
    EXPECT_EQ(Board::At(57), leftBehind);
    EXPECT_NE(Board::TypeAt(38), EBlockType::NORMAL_1);
    EXPECT_EQ(Cups(), 1);
}

TEST_F(Blenders, RestInTheBonusPhase) {
    Begin("colours 2 3 4 5 6\ngoal juice 9\nA blender 1\nB bomb\nboard\n  o A o o B");
    const Ref<Block> apple = Board::Put(49, EBlockType::NORMAL_1);
    Wait(0.1);
    ASSERT_FALSE(BlockStableJudgeManager::it().IsStableAt(49));
    // The blender has already claimed the apple. The change of state has to release the cell
    // again, or the board would never rest.
    InGameController::Instance().Flow()->SetCurrentStatus(EInGameFlowState::LASTPANG);
    Wait(1);
    EXPECT_EQ(Board::At(49), apple);
    EXPECT_TRUE(BlockStableJudgeManager::it().IsStableAt(49));
    EXPECT_EQ(Cups(), 0);
}

TEST_F(Blenders, BearRoughPlay) {
    int shown = 0;
    everyFrame = [&] {
        // The maximum is raised after the check, so the picture is taken once, when two cups are
        // first shown.
        if (CupsShown() >= 2 && shown < 2) Picture("blenders");
        shown = std::max(shown, CupsShown());
    };
    PlayRoughly(Written(49), 1, 1);
    EXPECT_GT(shown, 5);
}

}  // namespace
