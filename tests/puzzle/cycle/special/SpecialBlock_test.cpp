/*
 * Puts special blocks on a small board and checks when they explode, give up their cell, animate,
 * fall and set off others. The tests make their blocks with Change, which replaces what is in a
 * cell and hands the new block back, and then read its state after measured stretches of Wait, so
 * the seconds are part of what is tested. The cleaner tests also share a record of the way and
 * call BlockRemovalManager directly, without a cleaner that really drives.
 */
#include "puzzle/cycle/special/SpecialBlock.h"

#include "Headless.h"
#include "Witness.h"
#include "core/listeners/ObserverManager.h"
#include "engine/motion/Animator.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockFactory.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/obstacles/cleaner/CleanerRemovalInfo.h"
#include "stage/InGameFlowController.h"

using namespace EBlockType;

namespace {

class SpecialBlocks : public Headless {
protected:
    // Each row begins one colour later than the row above it, so no two neighbours are alike and
    // the board as laid holds no match.
    Board board{Board::WithoutPlants(R"(
colours 1 2 3 4 5
board
    1 2 3 4 5 1 2
    2 3 4 5 1 2 3
    3 4 5 1 2 3 4
    4 5 1 2 3 4 5
)")};
    // A row has 11 cells: 49 - 11 = 38 is the cell above, and 49 + 11 = 60 the one below.
    static constexpr int CELL = 49, ABOVE = 38;  // in the lowest but one row

    static bool IsPooled(const Ref<Block>& block) {
        // A block that is back in the pool belongs to no cell, hence the negative index, and is
        // parked at the x of HIDE_POS.
        return block->Index() < 0 && block->transform->LocalPosition().x == BlockFactory::HIDE_POS.x;
    }
    static Ref<SpecialBlock> Change(int cell, int type) {
        Ref<SpecialBlock> created;
        // The callback writes to a local variable by reference, so it has to run before
        // ChangeBlock returns, and the result is what it has stored by then.
        LayerManager::it().BlockLayer()->ChangeBlock(
            cell, type, [&created](Ref<Block> block) { created = Cast<SpecialBlock>(block); });
        return created;
    }
};

// Its cell fills while its explosion is still seen.
TEST_F(SpecialBlocks, LeaveTheirCellBeforeTheirExplosionIsOver) {
    struct Case {
        int type;
        double explosion;  // seconds
    };
    for (const Case& c : {Case{SPECIAL_MATCH_4_H, 2}, Case{SPECIAL_MATCH_LT, 0.43}, Case{SPECIAL_RAINBOW, 0.7}}) {
        SCOPED_TRACE(c.type);
        const Ref<Block> block = Change(CELL, c.type), above = Board::At(ABOVE);
        ASSERT_TRUE(block && above);
        LayerManager::it().BlockLayer()->RemoveBlockAt(CELL, nullptr);
        block->Remove(nullptr);  // a second blast changes nothing
        // At 0.2 s the block still holds its cell; at 0.3 s the one above is already sliding,
        // though the explosion isn't over.
        Wait(0.2);
        EXPECT_EQ(Board::At(CELL), block);
        Wait(0.1);
        EXPECT_TRUE(above->IsSliding());
        EXPECT_FALSE(IsPooled(block));
        // 0.3 s have passed, so this ends 0.05 s after the explosion: for 0.43 it waits another
        // 0.18 s, up to 0.48 s.
        Wait(c.explosion - 0.3 + 0.05);
        EXPECT_TRUE(IsPooled(block));
        // The next case uses the same two cells, so they have to be filled and at rest again.
        Wait(1);
    }
}

TEST_F(SpecialBlocks, DontBounceWhileTheyAppear) {
    const auto state = [](const Ref<SpecialBlock>& block) { return block->BlockAnimator()->Animator()->StateName(); };
    const auto rainbow = Change(CELL, SPECIAL_RAINBOW);
    EXPECT_FALSE(rainbow->IsCreatingSpecial());
    EXPECT_EQ(state(rainbow), "FX1_blockrainbow1_create1");
    // The request comes while the create animation is running and must not cut it short.
    rainbow->Animate(EBlockAnimationType::CUTION_VERTICAL);
    EXPECT_EQ(state(rainbow), "FX1_blockrainbow1_create1");

    const auto bomb = Change(CELL, SPECIAL_MATCH_LT);
    // The bomb takes the same request at once, also right after it was made.
    bomb->Animate(EBlockAnimationType::CUTION_VERTICAL);
    EXPECT_EQ(state(bomb), "FX1_blockbomb1_cution1");

    const auto cleaner = Change(CELL, SPECIAL_CLEANER);
    EXPECT_EQ(cleaner->transform->LocalPosition().z, -130);
    cleaner->Animate(EBlockAnimationType::IDLE);
    for (int animation : {EBlockAnimationType::CUTION_VERTICAL, EBlockAnimationType::TENSION_TYPE_3})
        cleaner->Animate(animation);
    // Neither request moves the cleaner out of the idle state that it was given first.
    EXPECT_EQ(state(cleaner), "FX1_Scavenser_0_idle1");
}

TEST_F(SpecialBlocks, FallWhenTheyAppearOverAGap) {
    Board::Put(CELL + 11, NOT_DEFINED);
    const auto bomb = Change(CELL, SPECIAL_MATCH_LT);
    EXPECT_TRUE(bomb->IsSliding());
    Wait(0.5);
    EXPECT_EQ(Board::At(CELL + 11), bomb);
}

TEST_F(SpecialBlocks, GoOffAtOnceInTheBonusPhase) {
    InGameFlowController& flow = *InGameController::Instance().Flow();
    flow.SetCurrentStatus(EInGameFlowState::LASTPANG);
    // The phase alone isn't enough: a bomb made now stays, and one made after the sub-status is
    // set goes off by itself.
    EXPECT_FALSE(Change(CELL, SPECIAL_MATCH_LT)->IsRemoving());
    flow.SetCurrentSubStatus(EInGameFlowState::SUB_LASTPANG_REMOVE_SPECIAL_BLOCK);
    EXPECT_TRUE(Change(CELL, SPECIAL_MATCH_LT)->IsRemoving());
}

// The robot cleaner.
class CleanerRemovals : public SpecialBlocks {
protected:
    const std::shared_ptr<CleanerRemovalInfo> way = std::make_shared<CleanerRemovalInfo>();
};

TEST_F(CleanerRemovals, SetOffOrPassWhatIsOnTheWay) {
    const auto cleaner = Change(36, SPECIAL_CLEANER);
    const auto stripe = Change(CELL, SPECIAL_MATCH_4_V);
    const auto pigeon = Witness::Put(CELL + 1, PIGEON_NORMAL);
    // Cells 48, 49 and 50 hold a colour, the stripe and the pigeon. The first two are removed,
    // while the pigeon just notes one leaning.
    for (int cell : {CELL - 1, CELL, CELL + 1}) BlockRemovalManager::it().RemoveByCleaner(cell, cleaner, way);
    EXPECT_TRUE(Board::At(CELL - 1)->IsRemoving());
    EXPECT_TRUE(stripe->IsRemoving());
    EXPECT_EQ(pigeon->leanings, std::vector{-1});
    Wait(0.1);
    EXPECT_TRUE(Board::At(CELL + 11)->IsRemoving()) << "the stripe blasts";
    EXPECT_FALSE(cleaner->IsRemoving());
}

TEST_F(CleanerRemovals, EndWithABlast) {
    struct Listener : Object, IHashReceiver {
        std::vector<int> cells;
        void ReceiveEvent(EObserverEventKey, const Parameters& parameters) override {
            cells = parameters.Get<std::vector<int>>("info");
        }
    } listener;
    ObserverManager::it().AddEventListener(listener, EObserverEventKey::INGAME_CLEANER_ARRIVED);
    const auto cleaner = Change(CELL, SPECIAL_CLEANER);
    // The way leads from 36 to 47 right below it, two cells to the left of the end at 49. The
    // event has to be sent within this call, as the listener is read without a wait.
    BlockRemovalManager::it().RemoveArrivedRobotCleaner(cleaner, CELL, {36, 47}, way);
    EXPECT_EQ(listener.cells.size(), 2 + 17u) << "the cells of its way, and those around it";
    EXPECT_FALSE(Board::At(CELL));
    Wait(0.35);
    EXPECT_TRUE(cleaner->IsRemoving());
    // Cell 61 lies diagonally below. It may be empty by now or still on its way out, and either
    // shows that the blast has reached it.
    EXPECT_TRUE(!Board::At(CELL + 12) || Board::At(CELL + 12)->IsRemoving());
}

}  // namespace
