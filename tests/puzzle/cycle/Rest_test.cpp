/*
 * Checks, frame by frame, when the board counts as being at rest. Look starts a judgement and
 * quiet frames bring it to an end, while busy cells, blocks that can still fall and open matches
 * put the end off. Callbacks can be tied to that moment through RunStableCheck.
 */
#include "Board.h"
#include "Headless.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"

namespace {

// When the board has come to rest.
class Rest : public Headless {
protected:
    static BlockStableJudgeManager& Judge() { return BlockStableJudgeManager::it(); }
    static int FramesUntilRest() {
        int frames = 0;
        while (Judge().StableJudgeRequired() && ++frames < 100) Frames(1);
        return frames;
    }

    // Lies in the middle of the cells, with 49 as its centre, 38 above and 60 below.
    Board board{R"(
        colours 1 2 3 4
        board
            1 3 1
            2 4 2
            3 1 3)"};
};

TEST_F(Rest, TakesFiveQuietFrames) {
    Frames(2);
    Judge().Look();
    EXPECT_EQ(FramesUntilRest(), 5);

    // They need not follow one another.
    Judge().Look();
    Frames(3);
    Judge().SetAsBusy(49, true, EBlockBusyBy::UNDEFINED);
    Judge().SetAsBusy(49, true, EBlockBusyBy::USE_AX_ITEM);
    EXPECT_EQ(Judge().CheckStable(false), EBlockStableJudgeResult::HAS_BUSY_INDEX);
    EXPECT_FALSE(Judge().IsStableAt(49));
    Frames(10);
    EXPECT_TRUE(Judge().StableJudgeRequired());
    // One release is enough, although the cell was marked twice for different reasons. Three quiet
    // frames were counted before it was busy, so two remain.
    Judge().SetAsBusy(49, false, EBlockBusyBy::UNDEFINED);
    EXPECT_TRUE(Judge().IsStableAt(49));
    EXPECT_EQ(FramesUntilRest(), 2);
}

// What can still fall when the board seems to be at rest falls first.
TEST_F(Rest, WaitsForTheLastBlock) {
    const Ref<Block> taken = Board::At(60);
    // The block is taken out by hand, past the removal code, so the judge itself has to notice the
    // gap.
    LayerManager::it().BlockLayer()->SetNullAt(60, taken, true);
    InGameObjectPoolManager::it().PushBlock(taken, 0);
    Judge().Look();
    EXPECT_GT(FramesUntilRest(), 20);
    EXPECT_TRUE(Board::At(60));
    EXPECT_TRUE(Board::At(38));
}

TEST_F(Rest, WaitsForAMatchThatWasOverlooked) {
    // The top row becomes 1 1 1 without a swap that would look for matches.
    Board::Put(38, 1);
    Judge().Look();
    EXPECT_GT(FramesUntilRest(), 20);
}

TEST_F(Rest, IsWaitedFor) {
    int calls = 0;
    const Ref<InGameController> runner = &InGameController::Instance();
    Judge().SetAsBusy(49, true, EBlockBusyBy::UNDEFINED);
    EXPECT_TRUE(Judge().RunStableCheck(
        runner, 0, [&] { ++calls; }, false));
    EXPECT_TRUE(Judge().RunStableCheck(
        runner, 1, [&] { ++calls; }, false));
    Frames(5);
    Judge().SetAsBusy(49, false, EBlockBusyBy::UNDEFINED);
    // The callback given 0 comes soon after the cell is free, the one given 1 within the next
    // second.
    Frames(2);
    EXPECT_EQ(calls, 1);
    Wait(1);
    EXPECT_EQ(calls, 2);

    const Ref<GameObject> asleep = GameObject::Create();
    asleep->SetActive(false);
    // A runner on an inactive object is refused, and its callback doesn't come later either.
    EXPECT_FALSE(Judge().RunStableCheck(
        asleep->AddComponent<QORBehaviour>(), 0, [&] { ++calls; }, false));
    Frames(5);
    EXPECT_EQ(calls, 2);
}

}  // namespace
