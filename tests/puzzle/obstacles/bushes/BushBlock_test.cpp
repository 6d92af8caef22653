/*
 * Hits bushes on small boards and checks their level, pictures, stability and goal count at set
 * moments afterwards. A helper reads which pictures of a bush are visible, so the expected names
 * depend on how much game time each Wait lets pass. Three cases share one hedge, whose bottom row
 * holds four bushes.
 */
#include "puzzle/obstacles/bushes/BushBlock.h"

#include "Board.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "puzzle/obstacles/ObstacleStage.h"

namespace {

class Bushes : public ObstacleStage {
protected:
    static constexpr int BUSH = 60;
    // The board is centred in a grid 11 cells wide and 9 high, so its bottom row fills cells 58 to
    // 62 and the bush of three levels stands on 60.
    static constexpr const char* HEDGE = R"(
        colours 1 2 3 4 5
        a bush
        c bush 3
        board
            o o o o o
            o o o o o
            a a c a o)";

    // The pictures that it shows, from back to front.
    static std::string Looks(const Ref<Block>& bush) {
        std::string names;
        for (const auto& picture : bush->gameObject->GetComponentsInChildren<SpriteRenderer>())
            if (picture->IsVisible()) names += picture->sprite->name + " ";
        return names;
    }
};

TEST_F(Bushes, ShowTheNextLevelBehindTheOneThatFallsOff) {
    const Board board(HEDGE);
    const Ref<Block> bush = Board::At(BUSH);
    Hit(BUSH);
    EXPECT_EQ(bush->Type(), EBlockType::BUSH_LV_1 + 1);
    EXPECT_EQ(Looks(bush), "blocks_213 ");
    Wait(0.3);
    EXPECT_EQ(Looks(bush), "blocks_212 blocks_213 ");
    EXPECT_FALSE(bush->IsStable());
    Wait(0.4);
    EXPECT_EQ(Looks(bush), "blocks_212 ");
    EXPECT_TRUE(bush->IsStable());
}

TEST_F(Bushes, GoInTheMiddleOfAHitAndComeBackAsNew) {
    const Board board(HEDGE);
    const Ref<Block> bush = Board::At(BUSH);
    for (int hit = 0; hit < 4; ++hit) {
        Hit(BUSH);
        Frames(3);
    }
    Wait(0.5);
    EXPECT_EQ(Looks(bush), "blocks_211 ");
    EXPECT_NE(Board::At(BUSH), bush);

    Wait(3);
    // Put hands out the very object that was broken before. Anything left over from its last life
    // would show here: with one level, a single hit has to remove it.
    ASSERT_EQ(Board::Put(BUSH, EBlockType::BUSH_LV_1), bush);
    EXPECT_TRUE(bush->IsStable());
    Hit(BUSH);
    Wait(0.3);
    EXPECT_NE(Board::At(BUSH), bush);
}

TEST_F(Bushes, LoseTheirLeavesOneAfterTheOther) {
    const Board board(HEDGE);
    const auto rustling = [] {
        size_t count = 0;
        for (const auto& bush : GameObject::FindComponents<BushBlock>())
            count += bush->gameObject->GetComponentsInChildren<ParticleSystem>().size();
        return count;
    };
    // These three have one level each. They are hit in the same frame, yet their particles start
    // two frames apart, so the count goes 1, 2, 3.
    for (const int cell : {58, 59, 61}) Hit(cell);
    for (size_t count = 1; count <= 3; ++count) {
        EXPECT_EQ(rustling(), count);
        Frames(2);
    }
}

TEST_F(Bushes, CanBeAGoalWithoutBunnies) {
    // A single row of four is centred on cells 47 to 50, which puts the bush on 49.
    Begin("turns 9\ncolours 1 2 3\ngoal bush 2\nb bush\ns bomb\nboard\n    1 2 b s");
    const int before = MissionManager::it().GetRemainItemCount(EBlockType::BUSH_LV_1);
    Hit(49);
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(MissionManager::it().GetRemainItemCount(EBlockType::BUSH_LV_1), before - 1);
}

TEST_F(Bushes, BearRoughPlay) {
    PlayRoughly(Written(16));
    for (int type = EBlockType::BUSH_LV_1; type <= EBlockType::BUSH_LV_5; ++type)
        EXPECT_TRUE(seenBlocks.contains(type)) << type;
}

}  // namespace
