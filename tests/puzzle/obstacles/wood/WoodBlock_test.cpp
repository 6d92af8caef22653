/*
 * Hits crates on small boards and checks what each blow leaves: level, picture, effect, splinters
 * and goal. A struck crate is hidden and unstable until its effect has run, so the waits between
 * hits matter. Effects are looked for below the block layer, where they stay while they play. The
 * last tests check which stages load the crate sheet and play whole stages.
 */
#include <gmock/gmock.h>

#include "puzzle/obstacles/wood/WoodBlock.h"

#include "Board.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/effects/BlockParticle.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/wood/WoodEffect.h"
#include "puzzle/stage/StageSheets.h"

namespace {

class Crates : public ObstacleStage {
protected:
    // The bottom middle cell of both the five by three and the three by three board: 5 + 5 * 11.
    static constexpr int CRATE = 60;
    static constexpr const char* ONE_CHEST = R"(
        colours 1 2 3 4 5
        goal crate 1
        W crate 5
        board
            o o o o o
            o o o o o
            o o W o o)";

    static std::vector<Ref<WoodEffect>> Effects() {
        return LayerManager::it().BlockLayer()->gameObject->GetComponentsInChildren<WoodEffect>();
    }
    static bool Shows(const Ref<Block>& crate) { return crate->GetMainRenderer()->gameObject->IsActive(); }
};

TEST_F(Crates, LoseALevelWithEachHitAndCountOnce) {
    const Board board(ONE_CHEST);
    const Ref<Block> crate = Board::At(CRATE);
    // The level types are consecutive numbers, so the picture after a hit is that of type - 1.
    // Four hits lead from level 5 to 1 with the goal still open; the fifth breaks the crate.
    for (int type = EBlockType::WOOD_LV_5; type > EBlockType::WOOD_LV_1; --type) {
        Hit(CRATE);
        EXPECT_EQ(Effects().at(0)->GetComponent<Animator>()->StateName(), "FX1_blockwall1_woodbox_explode2");
        EXPECT_FALSE(crate->IsStable());
        Wait(0.6);
        EXPECT_TRUE(Shows(crate) && crate->IsStable());
        EXPECT_EQ(crate->GetMainRenderer()->sprite->name, "blocks_" + std::to_string(type - 1));
    }
    EXPECT_FALSE(MissionManager::it().CheckItemAllCollected(EBlockType::WOOD_LV_1));

    Hit(CRATE);
    ASSERT_EQ(Effects().size(), 1u);
    EXPECT_EQ(Effects()[0]->GetComponent<Animator>()->StateName(), "FX1_blockwall1_woodbox_explode1");
    EXPECT_TRUE(MissionManager::it().CheckItemAllCollected(EBlockType::WOOD_LV_1));
    Wait(2.1);
    EXPECT_TRUE(Effects().empty());
    EXPECT_TRUE(EBlockTypeUtil::IsNormalBlock(Board::TypeAt(CRATE)));
}

TEST_F(Crates, StayHiddenWhileHitsFollowOneAnother) {
    const Board board(ONE_CHEST);
    // This is level 3, so the third hit breaks it. The hits come 0.4 s apart, sooner than the 0.6
    // s after which a crate shows again.
    const Ref<Block> crate = Board::Put(CRATE, EBlockType::WOOD_LV_1 + 2);
    for (int hit = 0; hit < 3; ++hit) {
        Hit(CRATE);
        Wait(0.4);
        EXPECT_FALSE(Shows(crate));
    }
    Wait(0.5);
    EXPECT_FALSE(Shows(crate));
}

TEST_F(Crates, AreAllThatBreaksIntoBoards) {
    const Board board(Board::Row("s bomb\nc crate 2\nb box 3\nh honey 3\n", "c 1 b 2 h 1 s"));
    // 46 is the crate, 48 the box and 50 the honey.
    for (const int cell : {46, 48, 50}) Hit(cell);
    Wait(1);
    ASSERT_EQ(Effects().size(), 1u);
    EXPECT_EQ(Vector2(Effects()[0]->transform->LocalPosition()), Coordinate::ToBlockPosition(46));
}

// A stage may have none at its start.
TEST_F(Crates, BreakAlsoWhenTheyComeLater) {
    const Board board("colours 1 2 3 4\ngoal crate 1\nboard\n    o o o\n    o o o\n    o o o");
    Board::Put(CRATE, EBlockType::WOOD_LV_1);
    Hit(CRATE);
    // Held before the wait, since Effects() no longer finds it once it is back in the pool.
    const Ref<WoodEffect> effect = Effects().at(0);
    Wait(2.1);
    EXPECT_EQ(effect->transform->Parent(), InGameObjectPoolManager::it().Pool()->Effects().Get());
}

TEST_F(Crates, GiveOffFewerSplintersWhenManyBreak) {
    const Board board("colours 1 2 3\nW crate 5\nboard\n    W W W W W W W W W W W");
    const auto flying = [] {
        return LayerManager::it().BlockLayer()->gameObject->GetComponentsInChildren<BlockParticle>().size();
    };
    // 44 hits go round the 11 crates four times, which takes each from level 5 to 1 and breaks
    // none. The first five hits give one splinter each; at that rate 44 would fly, not about 25.
    for (int hit = 0; hit < 44; ++hit) {
        Hit(44 + hit % 11);
        if (hit < 5) EXPECT_EQ(flying(), size_t(hit + 1));
    }
    EXPECT_NEAR(double(flying()), 25, 9);
    Wait(1);
    EXPECT_EQ(flying(), 0u);
}

TEST_F(Crates, AreLoadedOnlyByTheirStages) {
    using testing::Contains, testing::Not;
    EXPECT_THAT(StageSheets::Of(Board::Read(Written(13))), Contains("crates"));
    EXPECT_THAT(StageSheets::Of(Board::Read(Written(1))), Not(Contains("crates")));
}

TEST_F(Crates, BearRoughPlay) {
    PlayRoughly(Written(13));
    // The check below runs after both plays and needs each of the five levels to have been seen.
    PlayRoughly(Text::Replace(Written(18), "e  crate 4", "e  crate 5"));
    for (int type = EBlockType::WOOD_LV_1; type <= EBlockType::WOOD_LV_5; ++type)
        EXPECT_TRUE(seenBlocks.contains(type)) << type;
}

}  // namespace
