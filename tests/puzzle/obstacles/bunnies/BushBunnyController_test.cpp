#include "puzzle/obstacles/bunnies/BushBunnyController.h"

#include "Board.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/bunnies/BushBunnyObject.h"
#include "stage/InGameTurnCounter.h"

namespace {

class Bunnies : public ObstacleStage {
protected:
    static constexpr int BUNNY = 47, ABOVE = 36, BESIDE = 48, THICK = 49;
    static constexpr const char* GARDEN = R"(
        colours 1 2 3 4 5
        goal bunny 2
        a bush
        A bush
        c bush 3
        B bomb
        bunny A
        board
            a . . o o
            A a c o o
            . . . o B)";

    static BushBunnyController& All() { return *MissionBlockManager::it().BushBunnyController(); }

    static void Scare(std::vector<int> removed = {}) {
        const std::vector infos{std::make_shared<BlockRemovalInfo>(EBlockRemovalType::NORMAL_3, 0, std::move(removed))};
        ObserverManager::it().Dispatch(EObserverEventKey::INGAME_BLOCK_MATCHED, {{"info", infos}});
        Wait(2.2);
    }
};

TEST_F(Bunnies, FleeToTheThickestBushAndStayForTheTurnInWhichTheyComeOut) {
    const Board board(GARDEN);
    const Ref<BushBunnyObject> bunny = All().GetBunnyAt(BUNNY);
    Scare();
    EXPECT_EQ(bunny->Index(), THICK);
    EXPECT_FALSE(bunny->gameObject->IsActive());

    for (int hit = 0; hit < 2; ++hit) Hit(THICK), Wait(1.2);
    EXPECT_TRUE(bunny->gameObject->IsActive());
    Scare();
    EXPECT_EQ(bunny->Index(), THICK);

    InGameController::Instance().TurnCounter()->SetUsedTurn(1);
    Scare();
    EXPECT_NE(bunny->Index(), THICK);
}

TEST_F(Bunnies, AvoidWhatTheMoveRemovesAndAreCaughtWithTheirBush) {
    const Board board(GARDEN);
    const Ref<BushBunnyObject> bunny = All().GetBunnyAt(BUNNY);
    Scare({BESIDE});
    ASSERT_EQ(bunny->Index(), ABOVE);
    Hit(ABOVE);
    EXPECT_EQ(MissionManager::it().GetCollectItemCount(EBlockType::BUSH_BUNNY), 1);
    EXPECT_FALSE(All().HasBunnyAt(ABOVE));
    Wait(3);
    EXPECT_FALSE(bunny->gameObject->IsActive());
}

TEST_F(Bunnies, AreNoMoreThanTheirBushes) {
    const Board board(std::string(GARDEN) + "\n        bunnies 9");
    ExpectLog(ELog::ERROR, "only 4 of 9 bunnies");
    for (const int bush : {BUNNY, ABOVE, BESIDE, THICK}) EXPECT_TRUE(All().HasBunnyAt(bush)) << bush;
}

TEST_F(Bunnies, BearRoughPlay) {
    std::set<EBushBunnyStatus> seen;
    size_t fewest = 4;
    int sinceCatch = 0;
    everyFrame = [&] {
        if (seen.empty()) Picture("bunnies");
        for (const auto& bunny : All().Bunnies()) seen.insert(bunny->Status());
        fewest = std::min(fewest, All().Bunnies().size());
        if (fewest < 4 && ++sinceCatch == 15) Picture("bunny_caught");
    };
    PlayRoughly(Written(50), 1, 1);
    EXPECT_TRUE(seen.contains(EBushBunnyStatus::ESCAPE));
    EXPECT_LT(fewest, 4u);
}

}  // namespace
