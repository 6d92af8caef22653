#include "Board.h"
#include "engine/motion/Animator.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/ObstacleStage.h"

namespace {

using namespace EBlockType;

class Pigeons : public ObstacleStage {
protected:
    // Cells 46 to 52. The bomb is a move, so the stage goes on.
    static StageData Row(std::string_view row) {
        return Board::Row("goal pigeon 9\np pigeon\nb boss\nB boss 2\ns bomb\n", row);
    }
};

TEST_F(Pigeons, FollowTheirLastBoss) {
    const Board board(Row("p b p B p 1 s"));
    Hit(47);
    Hit(49);
    Wait(0.5);
    Hit(49);  // too soon
    Wait(2);
    EXPECT_EQ(Board::TypeAt(49), PIGEON_BOSS_LV_1);
    EXPECT_EQ(MissionManager::it().GetCollectItemCount(PIGEON_NORMAL), 0);

    Hit(49);
    Wait(2);
    EXPECT_EQ(MissionManager::it().GetCollectItemCount(PIGEON_NORMAL), 3);
    for (int cell = 46; cell <= 50; ++cell) EXPECT_FALSE(Board::At(cell)) << cell;
}

TEST_F(Pigeons, ThatAreLeavingDoNotTakeTheNextBlockAlong) {
    const Board board(Row("p 1 2 b 3 1 s"));
    BlockRemovalManager::it().RemoveAt(46, EBlockRemovalType::REMOVE_ONLY_AT);
    Wait(1.1);
    const Ref<Block> next = Board::Put(46, NORMAL_3);
    Hit(49);
    EXPECT_FALSE(next->IsRemoving());
}

TEST_F(Pigeons, FollowLaterWhenTheyAreHeldOrStillPacked) {
    const Board board(Board::WithoutPlants("colours 1 2 3\ngoal pigeon 9\nL pigeon pretzel 2\nX box\n  types pigeon\n"
                                           "b boss\ns bomb\nboard\n  L 1 b 2 X 3 s"));
    const auto gone = [] { return MissionManager::it().GetCollectItemCount(PIGEON_NORMAL); };
    Hit(48);
    Wait(2);
    EXPECT_EQ(gone(), 0);
    LayerManager::it().ObstacleLayer()->AttackLockingBlockObstacleAt(46);
    BlockStableJudgeManager::it().Look();
    Wait(3);
    EXPECT_EQ(gone(), 1);
    Hit(50);
    Wait(4);
    EXPECT_EQ(gone(), 2);
    EXPECT_TRUE(IsAtRest());
}

TEST_F(Pigeons, WaitForABossThatIsStillPacked) {
    const auto gone = [] { return MissionManager::it().GetCollectItemCount(PIGEON_NORMAL); };
    for (const char* box : {"box", "icebox"})
        for (const bool goesUnder : {false, true})
            for (const char* row : {"p 1 2 X 3 1 s", "p b 2 X 3 1 s"}) {  // the only boss, or the second of two
                SCOPED_TRACE(testing::Message() << row << " " << box << " " << goesUnder);
                const Board board(
                    Board::WithoutPlants(Text::Format("colours 1 2 3\ngoal pigeon 9\np pigeon\nb boss\nX {0}\n"
                                                      "  types boss\ns bomb\nboard\n  {1}",
                                                      box, row)));
                if (Board::TypeAt(47) == PIGEON_BOSS_LV_1) Hit(47);
                BlockStableJudgeManager::it().Look();
                Wait(3);
                ASSERT_EQ(Board::TypeAt(46), PIGEON_NORMAL);
                ASSERT_EQ(gone(), 0);
                if (goesUnder) {
                    LayerManager::it().BlockLayer()->Sink(49);
                    BlockStableJudgeManager::it().Look();
                } else {
                    Hit(49);
                    Wait(3);
                    ASSERT_EQ(Board::TypeAt(49), PIGEON_BOSS_LV_1);
                    ASSERT_EQ(gone(), 0);
                    Hit(49);
                }
                Wait(4);
                EXPECT_EQ(gone(), 1);
            }
}

TEST_F(Pigeons, FollowABossThatGoesUnder) {
    const Board board(Row("p 1 2 b 3 1 s"));
    LayerManager::it().BlockLayer()->Sink(49);
    BlockStableJudgeManager::it().Look();
    Wait(4);
    EXPECT_EQ(MissionManager::it().GetCollectItemCount(PIGEON_NORMAL), 1);
}

TEST_F(Pigeons, AreStartledAwayFromStraightNeighboursOnly) {
    const Board board(Row("1 2 3 p 3 1 s"));
    const Ref<Block> pigeon = Board::At(49);
    pigeon->AnimateTension(EDirection::RIGHT);
    EXPECT_EQ(pigeon->BlockAnimator()->Animator()->StateName(), "FX1_Pigeon_0_normal_tension1_2");
    pigeon->AnimateTension(EDirection::TOP_RIGHT);
    EXPECT_EQ(pigeon->BlockAnimator()->Animator()->StateName(), "FX1_Pigeon_0_normal_tension1");
}

TEST_F(Pigeons, BearRoughPlay) {
    PlayRoughly(Written(36));
    for (int type = PIGEON_NORMAL; type <= PIGEON_BOSS_LV_2; ++type) EXPECT_TRUE(seenBlocks.contains(type)) << type;
}

}  // namespace
