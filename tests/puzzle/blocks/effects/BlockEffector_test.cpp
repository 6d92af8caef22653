/*
 * Shows effects on a headless board and reads back what appears: which effect, in which cell and
 * at what angle. Most tests call the block layer's BlockEffector and then search the scene for
 * EffectAnimation components or ask a block's animator for its state. Effects come from pools and
 * go back to them, so tests wait for one to end before they count the next. The last two tests
 * turn to the event sparkles, with a pool of their own, and to the effect layer at the end of a
 * stage.
 */
#include "puzzle/blocks/effects/BlockEffector.h"

#include <algorithm>
#include <set>

#include "Board.h"
#include "Headless.h"
#include "engine/files/Resources.h"
#include "engine/motion/Animator.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/BlockParticleAdvanced.h"
#include "puzzle/blocks/effects/EffectAnimation.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/blocks/effects/SpecialEventBlockEffector.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/obstacles/remotecontrol/RCSenderBeamEffect.h"

namespace {

class BlockEffectorTest : public Headless {
protected:
    static BlockEffector& Effector() { return *LayerManager::it().BlockLayer()->Effector(); }

    struct Shown {
        EInGameEffect type;
        int cell, degrees;
        bool operator==(const Shown&) const = default;
    };
    // What is to be seen on the board, in the order of its cells.
    static std::vector<Shown> Effects() {
        // Only effects whose position falls on a cell are listed; others give a negative index and
        // are left out. Adding a half before the cut to int rounds the angle, so 269.9999 reads as
        // 270. Two effects in one cell may come out in either order, as the sort looks at nothing
        // but the cell.
        std::vector<Shown> shown;
        for (const Ref<EffectAnimation>& effect : GameObject::FindComponents<EffectAnimation>())
            if (const int cell = Coordinate::ToIndex(effect->transform->Position()); cell >= 0)
                shown.push_back({effect->Type(), cell, int(effect->transform->LocalRotation() + 0.5f)});
        std::sort(shown.begin(), shown.end(), [](const Shown& a, const Shown& b) { return a.cell < b.cell; });
        return shown;
    }
    static std::string StateAt(int cell) { return Board::At(cell)->BlockAnimator()->Animator()->StateName(); }

    Board board{R"(
        colours 1 2 3
        board
            1 2 3 1 2
            2 3 1 2 3
            3 1 2 3 1
            1 2 3 1 2
            2 3 1 2 3)"};
    const int centre = Coordinate::GetCenterIndex();
};

TEST_F(BlockEffectorTest, SwapsAndRemovalsPointTheRightWay) {
    using enum EInGameEffect;
    // Angles run anticlockwise from the right: a swap from 10 to 9 goes left and gives 180, one
    // from 12 to 1 goes up a row and gives 90. The wide explosion is drawn from another side, so
    // TOP gives 270 there. An empty list means that this call shows nothing for the type.
    const struct {
        std::function<void()> show;
        std::vector<Shown> shown;
    } cases[] = {
        {[] { Effector().DisplayBlockSwipeEffect(10, 9); }, {{BLOCK_SWIPE, 10, 180}}},
        {[] { Effector().DisplayBlockSwipeEffect(9, 10); }, {{BLOCK_SWIPE, 9, 0}}},
        {[] { Effector().DisplayBlockSwipeEffect(12, 1); }, {{BLOCK_SWIPE, 12, 90}}},
        {[] { Effector().DisplayBlockSwipeEffect(1, 12); }, {{BLOCK_SWIPE, 1, 270}}},
        {[] { Effector().DisplayBlockRemovalEffect(30, 4, EDirection::NONE); }, {{BLOCK_EXPLOSION, 30, 0}}},
        {[] { Effector().DisplayBlockRemovalEffect(30, 4, EDirection::TOP); }, {{BLOCK_EXPLOSION_WIDE, 30, 270}}},
        {[] { Effector().DisplayBlockRemovalEffect(30, 101, EDirection::TOP); }, {}},
        {[] { Effector().DisplayBlockRemovalEffect(30, 201, EDirection::NONE); }, {}},
        {[] { Effector().DisplaySpecialBlockRemovalEffect(30, 101); }, {}},
        {[] { Effector().DisplaySpecialBlockRemovalEffect(30, 103); }, {{BLOCK_EXPLOSION_SPECIAL_LT, 30, 0}}},
        {[] { Effector().DisplaySpecialBlockRemovalEffect(30, 108); }, {{BLOCK_EXPLOSION_SPECIAL_RAINBOW, 30, 0}}},
        {[] { Effector().DisplaySpecialBlockRemovalEffect(30, 109); }, {}},
        {[] { Effector().DisplayRCReceiverEffect(30, EDirection4::TOP); }, {{RC_RECEIVER_EXPLOSION, 30, 90}}},
        {[] { Effector().DisplayRCReceiverEffect(30, EDirection4::BOTTOM); }, {{RC_RECEIVER_EXPLOSION, 30, 270}}},
        {[] { Effector().DisplayRCReceiverEffect(30, EDirection4::NOT_DEFINED); }, {{RC_RECEIVER_EXPLOSION, 30, 0}}},
    };
    for (const auto& test : cases) {
        test.show();
        EXPECT_EQ(Effects(), test.shown) << "case " << &test - cases;
        // Each effect has to be gone within two seconds, or it would be counted in the next case
        // as well.
        Wait(2);
        EXPECT_TRUE(Effects().empty());
    }
}

// Missing ones would only show as flat tiles with their names.
TEST_F(BlockEffectorTest, AllThatAnyStageShowsIsDrawn) {
    using enum EInGameEffect;
    // Checks that each effect's path leads to a template that can be loaded.
    for (auto effect :
         {BLOCK_EXPLOSION, BLOCK_EXPLOSION_WIDE, BLOCK_EXPLOSION_SPECIAL_CROSS, BLOCK_EXPLOSION_SPECIAL_LT,
          BLOCK_EXPLOSION_SPECIAL_RAINBOW, BLOCK_SWIPE, BLOCK_SETTLE, RAINBOW_BULLET, RAINBOW_BLOCK_SHOCK,
          BOARD_TILE_EXPLOSION, BOARD_TILE_EDGE, CLEANER_SHOOTING_TRAIL, CAN_BLOCK_CAST, CAN_BLOCK_EXPLOSION,
          BLOCK_CURSOR, GRAVITY_DIRECTION, LASTPANG_TURN_FX, LASTPANG_BILL_FX})
        EXPECT_TRUE(Resources::Load<Template>(InGameEffectPath::GetPath(effect))) << InGameEffectPath::GetPath(effect);

    // Special blocks use the same state names as coloured ones, with the same prefix. Numbers
    // without a label are gaps and are passed over.
    for (int type : {1, 101, 102, 103, 108, 109}) {
        const auto states = InGameObjectPoolManager::it().GetBlockAt(0, type)->BlockAnimator()->Animator()->states;
        for (int animation = EBlockAnimationType::IDLE; animation <= EBlockAnimationType::CREATE; ++animation)
            if (const auto label = EBlockAnimationTypeUtil::GetLabel(animation); !label.empty())
                EXPECT_TRUE(states->Find("FX1_block1_" + std::string(label))) << type << " " << label;
    }
}

TEST_F(BlockEffectorTest, OneFrameMarksTheTouchedCell) {
    Effector().DisplayCursorEffect(20);
    Wait(5);
    // The cursor moves instead of multiplying: after the call for 21 nothing may be left in 20.
    Effector().DisplayCursorEffect(21);
    EXPECT_EQ(Effects(), (std::vector<Shown>{{EInGameEffect::BLOCK_CURSOR, 21, 0}}));
    Effector().TurnOffEffects();
    EXPECT_TRUE(Effects().empty());
    Effector().DisplayCursorEffect(22);
    EXPECT_EQ(Effects().size(), 1u);

    // Both the effector and the pool are emptied, so a cursor kept from before is of no use any
    // more. The next call has to bring up a working one, again under the block layer.
    Effector().Clear();  // the stage begins anew
    EffectPool::it().Clear();
    EXPECT_TRUE(Effects().empty());
    Effector().DisplayCursorEffect(23);
    EXPECT_EQ(Effects(), (std::vector<Shown>{{EInGameEffect::BLOCK_CURSOR, 23, 0}}));
    EXPECT_EQ(GameObject::FindComponents<EffectAnimation>().front()->transform->Parent(),
              LayerManager::it().BlockLayer()->transform);
}

TEST_F(BlockEffectorTest, NeighboursLeanAway) {
    // Only the eight cells around the centre react, each with the direction in which it lies. The
    // centre itself and a cell two columns away stay idle.
    Effector().DisplayTensionAround(centre);
    EXPECT_EQ(StateAt(centre), "FX1_block1_idle1");
    EXPECT_EQ(StateAt(centre - 11), "FX1_block1_tension1_top1");
    EXPECT_EQ(StateAt(centre + 12), "FX1_block1_tension1_bottomright1");
    EXPECT_EQ(StateAt(centre + 2), "FX1_block1_idle1");

    // Around a group, from the nearest cell of it.
    Effector().DisplayTensionAround({centre, centre + 1});
    EXPECT_EQ(StateAt(centre + 1), "FX1_block1_tension1_right1");  // from before
    EXPECT_EQ(StateAt(centre + 2), "FX1_block1_tension1_right1");
    EXPECT_EQ(StateAt(centre + 12), "FX1_block1_tension1_bottom1");
    EXPECT_EQ(StateAt(centre - 12), "FX1_block1_tension1_topleft1");
    EXPECT_EQ(StateAt(centre - 9), "FX1_block1_tension1_topright1");
}

TEST_F(BlockEffectorTest, TheChampionsSparksRunAlongTheGrid) {
    const Vector2 cell = Coordinate::ToBlockPosition(centre);
    std::vector<Vector2> sparks;
    // Collects where each spark first appears, relative to the middle of the starting cell, in the
    // order of appearance.
    const auto smash = [&](int direction, Vector2 size) {
        Effector().DisplayChamsTobbleTileEffect(centre, direction, 0, size);
        sparks.clear();
        std::set<EffectAnimation*> seen;
        // The scene is searched before the first frame passes, so sparks that are there at once
        // count too. The set keeps an effect that lasts several frames from being added again.
        for (int frame = 0; frame < 30; ++frame, Frames(1))
            for (const auto& effect : GameObject::FindComponents<EffectAnimation>())
                if (effect->Type() == EInGameEffect::CHAMS_TOBBLE_BOARD_EDGE_EFFECT && seen.insert(effect.Get()).second)
                    sparks.push_back(Vector2(effect->transform->LocalPosition()) - cell);
        // Lets the sparks end, as the next call starts with an empty set and would take leftovers
        // for its own.
        Wait(1);
    };
    smash(EDirection::RIGHT, {1, 2});  // one row, two columns: three upright lines
    // Cells are 66 wide, so the lines around two columns stand at -33, 33 and 99, each with a
    // spark at its upper and lower end.
    EXPECT_EQ(sparks, (std::vector<Vector2>{{-33, 33}, {-33, -33}, {33, 33}, {33, -33}, {99, 33}, {99, -33}}));
    // Now two rows and one column: the lines lie flat and follow each other upwards, from -33 to
    // 99.
    smash(EDirection::TOP, {2, 1});
    EXPECT_EQ(sparks, (std::vector<Vector2>{{-33, -33}, {33, -33}, {-33, 33}, {33, 33}, {-33, 99}, {33, 99}}));
}

TEST_F(BlockEffectorTest, WithoutAnObstacleItsEffectsDoNothing) {
    // The board has coloured blocks only. Calls for other obstacles must pass quietly, and the
    // queries must answer no, above all the one that would keep the board waiting to become
    // stable.
    Effector().DisplayJellyAttackEffect(1, 2);
    Effector().DisplayWoodExplosion(1, 203, 202);
    Effector().DisplayCheeseBallExplosionParticle(1);
    EXPECT_FALSE(Effector().HasActiveJellyEffectAt(1));
    EXPECT_FALSE(Effector().WaitRequiredForStable());
    EXPECT_FALSE(Effector().DisplaySpecialEventBlockIdle(*Board::At(centre), 114));
}

TEST_F(BlockEffectorTest, EventStripesShareTheirSparkles) {
    const Ref<Transform> pool = GameObject::Create("pool")->transform;
    const auto sparkles = MakeOwned<SpecialEventBlockEffector>();
    sparkles->Init(*pool);
    EXPECT_EQ(pool->ChildCount(), 3 * 3);  // for each direction, and bursts

    Block& block = *Board::At(centre);
    const auto first = sparkles->DisplayIdleAt(block, 114), second = sparkles->DisplayIdleAt(block, 114);
    EXPECT_NE(first, second);
    EXPECT_EQ(first->transform->Parent(), block.transform);
    EXPECT_EQ(first->transform->LocalPosition(), Vector3(0, 0, -1));
    // A sparkle that is handed back is the next to be given out, instead of a new one.
    sparkles->PushIdleEffect(first);
    EXPECT_EQ(sparkles->DisplayIdleAt(block, 114), first);

    Transform& layer = *LayerManager::it().EffectLayer()->transform;
    // Counted beforehand, as the layer may have other children that have nothing to do with the
    // sparkles.
    const int others = layer.ChildCount();
    sparkles->DisplayExplosionAt(centre, 114);
    sparkles->DisplayExplosionAt(centre, 115);
    EXPECT_EQ(layer.ChildCount(), others + 2);
    EXPECT_TRUE(WaitUntil([&] { return layer.ChildCount() == others; }, 2)) << "they are back in their pool";

    // Clears while a burst is still running: it must be gone from the layer as well, not only
    // those at rest in the pool.
    sparkles->DisplayExplosionAt(centre, 114);
    InGameManagerHandler::it().Clear(InGameManagerHandler::EClearType::REMOVE_ALL);
    sparkles->Clear();
    EXPECT_EQ(pool->ChildCount(), 0);
    EXPECT_EQ(layer.ChildCount(), others);
}

TEST_F(BlockEffectorTest, AClearedStageCelebratesOrGoesOnAtOnce) {
    EffectLayer& layer = *LayerManager::it().EffectLayer();
    std::string order;
    // With false as the first argument both callbacks run before the call returns, in this order,
    // so the string can be checked without waiting.
    layer.DisplayStageSuccess(
        false, [&] { order += "before "; }, [&] { order += "completed"; });
    EXPECT_EQ(order, "before completed");
    EXPECT_EQ(layer.GetLastPangCollectedCashCount(), 50);

    layer.DisplayEventCollectFX(centre);
    const auto effects = GameObject::FindComponents<EffectAnimation>();
    const auto collected = std::find_if(effects.begin(), effects.end(),
                                        [](auto& effect) { return effect->Type() == EInGameEffect::EVENT_COLLECT_FX; });
    ASSERT_NE(collected, effects.end());
    // The effect sits 45 to the right of the block's position and 15 above it.
    EXPECT_EQ(Vector2((*collected)->transform->LocalPosition()), Coordinate::ToBlockPosition(centre) + Vector2(45, 15));

    EXPECT_FALSE(layer.IsBlockingTouch());
    layer.SetIsShuffling(true);
    EXPECT_TRUE(layer.IsBlockingTouch());
    // Clearing must also end the shuffling state, or touches would stay blocked in the next stage.
    layer.Clear();
    EXPECT_FALSE(layer.IsBlockingTouch());
}

}  // namespace
