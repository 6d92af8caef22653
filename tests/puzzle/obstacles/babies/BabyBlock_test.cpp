#include "Board.h"
#include "puzzle/cycle/BlockPlantManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/babies/BabyBlockDstEffect.h"
#include "puzzle/obstacles/babies/BabyBlockManager.h"
#include "puzzle/obstacles/foreobjects/EForeObjType.h"
#include "stage/InGameTurnCounter.h"

namespace {

using namespace EBlockType;

class Babies : public ObstacleStage {
protected:
    static constexpr int OUTSIDE = BlockPlantManager::PLANT_INDEX_DELTA;

    static std::string Stage(std::string_view rest) {
        return "turns 9\ncolours 1 2 3\nB baby\nS sign 1\nx bomb\n" + std::string(rest);
    }
    static BabyBlockManager& Manager() { return BabyBlockManager::it(); }
    static void UseTurns(int turns) { InGameController::Instance().TurnCounter()->SetUsedTurn(turns); }
};

// Without a goal panel the baby has nowhere to fly to, and has to leave all the same.
TEST_F(Babies, LeaveAtTheFirstSignOnTheirWay) {
    const Board board(Board::WithoutPlants(Stage("goal baby 2\ne -1\nboard\n  B . x\n  S . .\n  e . .")));
    Board::Put(48, -1);
    Board::Put(59, -1);
    BlockSlidingManager::it().SlideAllBlocks();
    Wait(3);
    EXPECT_EQ(MissionManager::it().GetRemainItemCount(BABY_BLOCK_START), 1);
    EXPECT_FALSE(Board::At(48) || Board::At(59));
    EXPECT_TRUE(IsAtRest());
}

TEST_F(Babies, ComeOneATurnWhileTheGoalNeedsThem) {
    const std::string rows =
        "  o . . .\n  o . . .\n  o . . .\n  o . . .\n";  // up to the rim, where the plants are outside
    const Board board(Stage("goal baby 10\nlimit baby 3\nboard\n" + rows + "  B B S x\n" + rows));
    EXPECT_FALSE(Manager().HasNewBabyBlock());
    UseTurns(1);
    EXPECT_EQ(Manager().GetNewBabyBlockType(49), 0) << "not in the middle of the board";
    const std::set looks{Board::TypeAt(47), Board::TypeAt(48), Manager().GetNewBabyBlockType(OUTSIDE)};
    EXPECT_EQ(looks, (std::set<int>{BABY_BLOCK_TOBBLE, BABY_BLOCK_PIBBO, BABY_BLOCK_QUENBY}));

    Manager().UpdateBabyBlockCount(BABY_BLOCK_PIBBO);
    Manager().UpdateBabyBlockCount(BABY_BLOCK_QUENBY);
    for (const int turn : {2, 3}) {
        EXPECT_FALSE(Manager().HasNewBabyBlock());
        UseTurns(turn);
        EXPECT_NE(Manager().GetNewBabyBlockType(OUTSIDE), 0);
    }
}

TEST_F(Babies, AreReplacedWhenTheySinkWithTheirLeaf) {
    const Board board(Stage("goal baby 1\nlimit baby 1\nboard\n  B o S x"));
    ASSERT_TRUE(EBlockTypeUtil::IsBabyBlock(Board::TypeAt(47)));
    LayerManager::it().BlockLayer()->Sink(47);
    UseTurns(1);
    EXPECT_TRUE(Manager().HasNewBabyBlock());
}

TEST_F(Babies, DoNotComeWhenEnoughAreThere) {
    const Board board(Stage("goal baby 2\nlimit baby 3\nboard\n  B B S x"));
    UseTurns(5);
    EXPECT_FALSE(Manager().HasNewBabyBlock());
}

TEST_F(Babies, FindTheirSignsWhereBlocksFallOut) {
    StageData stage = Board::Read(Stage("goal baby 2\nboard\n  S 2 B x\ngravity\n  < < < <"));
    stage.foreObjectData.SetForeObjectType(48, EForeObjType::WARP_IN);
    const Board board(stage);
    const auto signs = GameObject::FindComponents<BabyBlockDstEffect>();
    ASSERT_EQ(signs.size(), 1u);
    EXPECT_EQ(Vector2(signs[0]->transform->LocalPosition()), Coordinate::ToBlockPosition(47) + Vector2(-33, 0));
    EXPECT_NEAR(std::remainder(signs[0]->transform->LocalRotation(), 360), -90, 0.01);
}

TEST_F(Babies, FlyToTheGoalPanel) {
    Begin(Written(33));
    Picture("babies");
    const int before = MissionManager::it().GetRemainItemCount(BABY_BLOCK_START);
    Throw(SPECIAL_MATCH_4_V, 59);
    ASSERT_TRUE(WaitUntil([&] { return MissionManager::it().GetRemainItemCount(BABY_BLOCK_START) < before; }));
    Wait(0.8);
    Picture("baby_flight");
    EXPECT_TRUE(ComesToRest());
}

TEST_F(Babies, BearRoughPlay) {
    PlayRoughly(Written(33));
    for (const int look : {BABY_BLOCK_TOBBLE, BABY_BLOCK_PIBBO, BABY_BLOCK_QUENBY})
        EXPECT_TRUE(seenBlocks.contains(look));
}

TEST_F(Babies, BearRoughPlayAmongCheeseBalls) { PlayRoughly(Written(35)); }

}  // namespace
