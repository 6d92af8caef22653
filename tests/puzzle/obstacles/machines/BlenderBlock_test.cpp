#include "Board.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/ObstacleStage.h"

namespace {

class Blenders : public ObstacleStage {
protected:
    static int Cups() { return MissionManager::it().GetCollectItemCount(EBlockType::BLENDER_RESULT); }
    static int CupsShown() {
        return LayerManager::it().InGameMissionUI()->GetMissionItemCurrentUICount(EBlockType::BLENDER_RESULT);
    }
};

TEST_F(Blenders, MakeOneCupOfEachFreeBlockOfTheirColour) {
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
    EXPECT_EQ(Cups(), 2);
    EXPECT_EQ(CupsShown(), 0);
    Wait(1.6);
    Picture("blender_cup");
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(CupsShown(), 2);
    EXPECT_EQ(far->Type(), EBlockType::NORMAL_1);
    EXPECT_EQ(Board::At(HELD), held);

    Hit(HELD);
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(CupsShown(), 3);
}

TEST_F(Blenders, BearRoughPlay) {
    int shown = 0;
    everyFrame = [&] {
        if (CupsShown() >= 2 && shown < 2) Picture("blenders");
        shown = std::max(shown, CupsShown());
    };
    PlayRoughly(Written(49), 1, 1);
    EXPECT_GT(shown, 5);
}

}  // namespace
