/*
 * Sends presses, moves and releases to a running stage and checks which two blocks change places
 * and what it costs in turns. Input is handed over between frames and takes effect when the next
 * ones run, so the number of frames after a gesture matters. SwapsWith looks at a swap while it is
 * under way, and IsAtRest waits until it is over and the board is judged. Board and Turns then
 * show the outcome.
 */
#include "Player.h"
#include "StageScene.h"
#include "engine/Input.h"
#include "stage/popups/PopupInGameStart.h"
#include "ui/popup/PopupManager.h"

class TouchToSwap : public StageScene {
protected:
    // Row 4 of 0 to 8 and column 5 of 0 to 10: 4 * 11 + 5. It has neighbours on all four sides.
    static constexpr int CELL = 49;  // in the middle of the board

    // Which cell changes places with the given one; -1 for none.
    static int SwapsWith(int cell) {
        // Names the first neighbour that is also being swapped, so the answer is clear as long as
        // one swap runs at a time.
        const BlockSwapManager& swaps = BlockSwapManager::it();
        if (!swaps.IsSwappingBlock(cell)) return -1;
        for (const int neighbour : IndexUtil::GetCross4Indice(cell))
            if (swaps.IsSwappingBlock(neighbour)) return neighbour;
        return -1;
    }
};

TEST_F(TouchToSwap, TheFingerMeansANeighbour) {
    Play(7);
    // A row has 11 cells, so up and down are 11 away: 38 and 60 here.
    constexpr int NONE = -1, UP = CELL - 11, DOWN = CELL + 11, LEFT = CELL - 1, RIGHT = CELL + 1;
    struct Gesture {
        const char* what;
        int cell;
        Vector2 from, way;      // units, the first from the cell's middle
        int whileDown, whenUp;  // the cells that it means
    };
    // While the finger is down, the way it has gone decides: 26 units are too few and 26.6 are
    // enough. On release the place decides as well: the flick from -28 goes just 10 units but ends
    // at -38, over the left neighbour. Cell 10 is the last of its row, so cell 11 isn't its
    // neighbour although the number follows.
    for (const Gesture& g : {
             Gesture{"not far enough", CELL, {}, {26, 0}, NONE, NONE},
             {"just far enough", CELL, {}, {26.6f, 0}, RIGHT, RIGHT},
             {"up, on the block itself", CELL, {0, -30}, {0, 30}, UP, UP},
             {"far beyond the neighbour", CELL, {}, {10, -200}, DOWN, DOWN},
             {"hardly more to the side than up", CELL, {}, {30.9f, 30.2f}, UP, UP},
             {"over the neighbour, though further down", CELL, {30, 10}, {5, -28}, RIGHT, RIGHT},
             {"a flick that ends over the neighbour", CELL, {-28, 0}, {-10, 0}, NONE, LEFT},
             {"a tap on a block of a colour", CELL, {}, {}, NONE, NONE},
             {"off the board at the right", 10, {}, {60, 0}, NONE, NONE},
             {"off the board at the top", 5, {}, {0, 60}, NONE, NONE},
         }) {
        SCOPED_TRACE(g.what);
        Input::Press(PointOf(g.cell, g.from));
        Frames(1);
        Input::MoveTo(PointOf(g.cell, g.from + g.way));
        Frames(1);
        EXPECT_EQ(SwapsWith(g.cell), g.whileDown);  // in the very frame
        Input::Release();
        Frames(1);
        EXPECT_EQ(SwapsWith(g.cell), g.whenUp);
        // A swap still running would be taken for the answer to the next gesture.
        ASSERT_TRUE(WaitUntil(IsAtRest));
    }
}

TEST_F(TouchToSwap, NoGestureGetsLost) {
    Play(7);
    for (const int finger : {0, Input::MOUSE}) {
        SCOPED_TRACE(finger == Input::MOUSE ? "the mouse" : "a finger");
        // All of it between two frames.
        Input::Press(PointOf(CELL), finger);
        // No frame has run since the press, so the game gets the press, the way and the release
        // together and must keep their order.
        Input::MoveTo(PointOf(CELL, {30, 0}), finger);
        Input::Release(finger);
        Frames(2);
        EXPECT_EQ(SwapsWith(CELL), CELL + 1);
        ASSERT_TRUE(WaitUntil(IsAtRest));

        // The finger comes down just before the board comes to rest.
        Player::FollowHint();
        const BlockStableJudgeManager& judge = BlockStableJudgeManager::it();
        // The judging has to be seen first. The board was at rest before the hint was followed, so
        // the next wait would otherwise end at once.
        ASSERT_TRUE(WaitUntil([&] { return judge.StableJudgeRequired(); }));
        // Stable but still to be judged: this is the short time before the board takes moves
        // again.
        ASSERT_TRUE(WaitUntil([&] { return judge.CheckStable(true) == EBlockStableJudgeResult::STABLE; }));
        Input::Press(PointOf(CELL), finger);
        ASSERT_TRUE(WaitUntil(IsAtRest));
        // The finger stays down from before the rest; its way still has to count from where it
        // came down.
        Input::MoveTo(PointOf(CELL, {0, 40}), finger);
        Frames(1);
        EXPECT_EQ(SwapsWith(CELL), CELL - 11);
        Input::Release(finger);
        ASSERT_TRUE(WaitUntil(IsAtRest));
    }
}

TEST_F(TouchToSwap, AGestureEndsUnderAPopup) {
    Play(7);
    Input::Press(PointOf(CELL));
    Frames(1);
    PopupManager::Instance().Show<PopupInGameStart>();
    Wait(1);
    Input::Release();
    // This press begins while the popup is open, so it must stay without effect even when the
    // popup has gone. Cell 20 has a neighbour at its right, so the edge of the board isn't what
    // prevents the swap.
    Input::Press(PointOf(20));
    Frames(2);
    PopupManager::Instance().Clear();
    Input::MoveTo(PointOf(20, {40, 0}));
    Frames(2);
    EXPECT_FALSE(BlockSwapManager::it().HasSwappingBlock());
}

// Only this one move matches: the 1 below the gap in the first row goes up.
static constexpr const char* ONE_MOVE = R"(
    1 2 1 3
    3 1 4 5
    2 4 3 4
    4 3 5 2)";

TEST_F(TouchToSwap, OnlyAMoveWithAnEffectCostsATurn) {
    Enter(8, "turns 9", ONE_MOVE);
    Play(8);
    const auto cellOf = [](int column, int row) { return column + 3 + (row + 2) * 11; };  // it stands in the middle
    // The picture of 4 by 4 starts at column 3 and row 2, so the gap is 1 + 3 + 2 * 11 = 26 and
    // the cell below it 37.
    const int gap = cellOf(1, 0), below = cellOf(1, 1);
    ASSERT_EQ(Board::TypeAt(gap), 2);

    // Nothing matches, so both blocks go back.
    Drag(PointOf(below), PointOf(cellOf(1, 2)));
    // The swap does begin, and the block returns later; checking just the end would not tell this
    // from a drag that was ignored.
    EXPECT_EQ(SwapsWith(below), cellOf(1, 2));
    ASSERT_TRUE(WaitUntil(IsAtRest));
    EXPECT_EQ(Board::TypeAt(below), 1);
    EXPECT_EQ(Turns().RemainTurn(), 9);

    Drag(PointOf(below), PointOf(gap));
    ASSERT_TRUE(WaitUntil(IsAtRest));
    EXPECT_EQ(Turns().RemainTurn(), 8);
    EXPECT_EQ(Turns().UsedTurn(), 1);

    // A special block goes off by a tap, but not because the game has lost the focus.
    LayerManager::it().BlockLayer()->ChangeBlock(gap, EBlockType::SPECIAL_MATCH_4_H);
    Frames(60);
    Input::Press(PointOf(gap));
    Frames(1);
    // Ends the press without a release, so no tap may come of it and the turns stay at 8.
    Input::CancelAll();
    Frames(2);
    EXPECT_EQ(Turns().RemainTurn(), 8);
    Tap(PointOf(gap));
    EXPECT_EQ(Turns().RemainTurn(), 7);
    ASSERT_TRUE(WaitUntil(IsAtRest));
    EXPECT_FALSE(EBlockTypeUtil::IsSpecialBlock(Board::TypeAt(gap)));
}

TEST_F(TouchToSwap, TheLastTurnIsNotSpentTwice) {
    Enter(8, "turns 1", ONE_MOVE);
    Play(8);
    const int gap = 4 + 2 * 11;
    Drag(PointOf(gap + 11), PointOf(gap), 1);
    // The first swap matches and will use up the single turn, but it is still moving.
    ASSERT_EQ(SwapsWith(gap), gap + 11);
    // Cells 60 and 61 lie in the last row of the picture, away from the first swap. It has to be
    // refused because no turn is left for it.
    Drag(PointOf(gap + 34), PointOf(gap + 35), 1);
    EXPECT_EQ(SwapsWith(gap + 34), -1);
}

TEST_F(TouchToSwap, ABlockThatCameUnderTheFingerIsNotTapped) {
    Play(7);
    Input::Press(PointOf(CELL));
    Frames(1);
    // The press was on another block, so the release must not set off the one that has taken its
    // place.
    Board::Put(CELL, EBlockType::SPECIAL_MATCH_4_H);
    Frames(5);
    Input::Release();
    Frames(2);
    EXPECT_EQ(Turns().RemainTurn(), 25);
    EXPECT_TRUE(IsAtRest());

    // The same block goes off by a tap of its own, which shows that the release above was ignored
    // for the right reason.
    Tap(PointOf(CELL));
    EXPECT_EQ(Turns().RemainTurn(), 24);
}
