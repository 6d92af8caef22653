/*
 * Plays blocks on small headless boards and checks where they are as simulated time passes: in
 * their cell, on their way out, or back in the pool. Most tests take one block from a fixed board
 * and step through its removal with Wait, so each pause adds to the ones before it. Others
 * register children with ChildBlockManager and check how a child and its parent depend on each
 * other. The last test interrupts shakes with new ones and expects the resting pose back.
 */
#include "puzzle/blocks/Block.h"

#include "Board.h"
#include "Headless.h"
#include "engine/drawing/SpriteRenderer.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/ChildBlockManager.h"
#include "puzzle/blocks/EmptyChildBlock.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"

namespace {

class BlockOnBoard : public Headless {
protected:
    static BlockLayer& Layer() { return *LayerManager::it().BlockLayer(); }
    // A block on the board hangs directly under the block layer, so its grandparent is the layer's
    // parent. Any other grandparent counts as being in a pool.
    static bool IsPooled(const Ref<Block>& block) {
        return block->transform->Parent()->Parent() != Layer().transform->Parent();
    }

    // Nothing falls into the cells of the last row.
    Board board{StageText::Read(R"(
        colours 1 2 3 5
        board
            1 2 5 3
            2 1 5 2
        gravity
            ^ ^ ^ ^
            v v v v)")
                    .value()};
    const int cell = Coordinate::ToIdxNumber(5, 4);
    const Ref<Block> block = Layer().GetBlockAt(cell);
};

TEST_F(BlockOnBoard, ARemovedBlockLeavesItsCellBeforeItIsGone) {
    ASSERT_TRUE(block);
    block->SetRemoving(true);
    EXPECT_FALSE(block->IsStable());
    block->Remove(nullptr);
    Wait(0.2);
    EXPECT_EQ(Layer().GetBlockAt(cell), block);
    Wait(0.1);
    EXPECT_NE(Layer().GetBlockAt(cell), block);
    EXPECT_FALSE(IsPooled(block));
    // A second call must not start the removal over: the block still has to be pooled 0.2 + 0.1 +
    // 0.15 = 0.45 seconds after the first one.
    block->Remove(nullptr);  // it explodes already
    Wait(0.15);
    EXPECT_TRUE(IsPooled(block));
    EXPECT_EQ(block->Index(), -1);
    EXPECT_FALSE(block->IsRemoving());
}

TEST_F(BlockOnBoard, ABusyCellIsLeftButNotRefilled) {
    ASSERT_TRUE(block);
    // The busy mark stays on for the whole test. The block gives up its cell at once, yet half a
    // second later nothing has arrived there or is heading for it.
    BlockStableJudgeManager::it().SetAsBusy(cell, true, EBlockBusyBy::UNDEFINED);
    block->SlideOnThisAndPushBack(0.25f, 0.4f);
    EXPECT_FALSE(Layer().GetBlockAt(cell));
    Wait(0.5);
    EXPECT_TRUE(IsPooled(block));
    EXPECT_FALSE(Layer().GetBlockAtOrMovingTo(cell));
}

TEST_F(BlockOnBoard, ABlockMergesIntoANewSpecialOne) {
    ASSERT_TRUE(block);
    const Vector2 target = Coordinate::ToBlockPosition(cell + 1);
    block->RemoveAfterMove(target);
    // At 0.22 seconds the block has reached the target and shrunk to nothing. By 0.28 it is pooled
    // with its scale back at 1, or its next use would start invisible.
    Wait(0.22);
    EXPECT_EQ(Vector2(block->transform->LocalPosition()), target);
    EXPECT_EQ(block->transform->LocalScale().x, 0);
    Wait(0.06);
    EXPECT_TRUE(IsPooled(block));
    EXPECT_EQ(block->transform->LocalScale().x, 1);
}

TEST_F(BlockOnBoard, CellsOfALargeBlockBelongToIt) {
    ChildBlockManager& children = ChildBlockManager::it();
    const std::vector<int> cells = {cell - 1, -1, cell + 1};
    // An index of -1 stands for no cell and is skipped, so three entries give two children.
    EXPECT_EQ(children.CreateChildBlocks(cell, cells, EBlockType::BOOK_LV_1, EBlockType::EMPTY_BLOCK).size(), 2u);
    for (int child : {cell - 1, cell + 1}) {
        EXPECT_EQ(children.GetParentBlockIndex(child), cell);
        EXPECT_TRUE(children.IsIndexCreatingChild(child));
    }
    children.OnChildCreated(cell + 1);
    // No child was registered for cell + 2, so this report must not make one: its parent still
    // reads as -1.
    children.OnChildCreated(cell + 2);
    EXPECT_TRUE(children.IsIndexChildCreated(cell + 1));
    EXPECT_EQ(children.GetParentBlockIndex(cell + 2), -1);

    // Its cell has a child already.
    const auto second = children.CreateChildBlock(cell, cell + 1, EBlockType::BOOK_LV_1, EBlockType::EMPTY_BLOCK);
    ExpectLog(ELog::WARNING, "Another child is already exist");
    // The duplicate is returned all the same, but inactive. Whether it may be removed depends on
    // the removal type it is asked about.
    EXPECT_FALSE(second->gameObject->IsActiveSelf());
    EXPECT_FALSE(second->IsRemovableNow(std::make_shared<BlockRemovalInfo>(EBlockRemovalType::NOT_DEFINED, cell + 1)));
    EXPECT_TRUE(
        second->IsRemovableNow(std::make_shared<BlockRemovalInfo>(EBlockRemovalType::REMOVE_BOOK_COVER, cell + 1)));

    children.RemoveChildIndex(cell + 1);
    EXPECT_EQ(children.GetParentBlockIndex(cell + 1), -1);
    EXPECT_FALSE(children.IsIndexChildCreated(cell + 1));
}

TEST_F(BlockOnBoard, AHitOnACoverIsOneOnItsCupcake) {
    ASSERT_TRUE(block);
    Layer().SetNullAt(cell + 1, nullptr, true);
    const Ref<Block> cover =
        ChildBlockManager::it().CreateChildBlock(cell, cell + 1, EBlockType::CUP_CAKE_LV_1, EBlockType::CUP_CAKE_COVER);
    Layer().SetBlockAt(cell + 1, cover);

    // The cover passes the hit to the block at its parent index, here a plain coloured one. Its
    // own removing flag is cleared and it keeps its cell while the parent starts to go.
    cover->SetRemoving(true);
    cover->Remove(nullptr);
    EXPECT_FALSE(cover->IsRemoving());
    EXPECT_EQ(Layer().GetBlockAt(cell + 1), cover);
    EXPECT_TRUE(block->IsRemoving());

    cover->Remove(nullptr);  // the cupcake is on its way out
    EXPECT_NE(Layer().GetBlockAt(cell + 1), cover);
}

class BlockMotions : public Headless {};

// Players swipe at what can't move, and not only once.
TEST_F(BlockMotions, EndStraightWhenTheyBeginDuringOneAnother) {
    const Board things(Board::WithoutPlants("colours 1 2 3\nW crate 2\nh honey 2\nB box 2\ni icebox\nP popcorn\n"
                                            "board\n  1 W h B i P"));
    for (int place = 46; place <= 51; ++place) {
        const Ref<Block> thing = Board::At(place);
        SCOPED_TRACE(thing->Type());
        const Transform& picture =
            thing->GetMainRenderer() ? *thing->GetMainRenderer()->transform : *thing->BlockAnimator()->baseTransform();
        const auto pose = [&] {
            return std::tuple(picture.LocalPosition(), picture.LocalScale(), picture.LocalAngles());
        };
        const auto rest = pose();
        // A step of 11 is one row and a step of 1 one column, so the swipes go down, right and up.
        // Each motion starts six frames into the one before, and an offset left over from any of
        // them would show in the final pose.
        thing->ShowNotSwappable(place, place + 11);
        Frames(6);
        EXPECT_NE(pose(), rest);
        thing->ShowNotSwappable(place, place + 1);
        Frames(6);
        thing->ShowShakeAnimation();
        Frames(6);
        thing->ShowNotSwappable(place, place - 11);
        Wait(2);
        EXPECT_EQ(pose(), rest);

        thing->ShowNotSwappable(place, place - 1);
        Frames(6);
        // Pooled in the middle of a shake, the block must be back at rest at once, with no more
        // frames to finish the motion.
        InGameObjectPoolManager::it().PushBlock(thing, 0);
        EXPECT_EQ(pose(), rest) << "in its pool";
        LayerManager::it().BlockLayer()->SetNullAt(place, thing, true);
    }
}

}  // namespace
