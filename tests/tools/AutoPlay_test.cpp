/*
 * Lets the automatic player play: its choice of gestures, its count of repeats and whole stages
 * run from start to end. AutoPlayManager is one shared object, so the fixture stops it after each
 * test, and a test that changes its counters resets them.
 */
#include "Board.h"
#include "engine/Application.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "stage/StageScene.h"
#include "tools/AutoPlayManager.h"
#include "tools/StageRun.h"

class AutoPlay : public StageScene {
protected:
    ~AutoPlay() override { AutoPlayManager::it().Stop(); }
};

TEST_F(AutoPlay, EveryTenthGestureFollowsTheHint) {
    Play(7);
    AutoPlayManager& player = AutoPlayManager::it();
    player.Init();
    for (int gesture = 0; gesture <= 10; ++gesture) {
        // The hint is refreshed and copied before the gesture. All eleven gestures are played
        // because the player counts them, but only 0 and 10 must take the hinted block.
        const HintInfo hint = (BlockBoardManager::it().RefreshHint(), BlockBoardManager::it().HintFinder().HintInfo());
        InGameTouchController& touch = *InGameController::Instance().Touch();
        for (int frame = 0; frame < AutoPlayManager::LAST_FRAME; ++frame) player.GetAutoTouchResult();
        if (gesture % 10 == 0) EXPECT_EQ(touch.TouchedBlock(), Board::At(hint.indexToSwap)) << gesture;
        // Lets go of the block, so that the next gesture starts with none held.
        touch.ClearTouch();
    }
}

TEST_F(AutoPlay, AStageIsClearedSoManyTimes) {
    AutoPlayManager& player = AutoPlayManager::it();
    for (const int times : {0, 1, 2, 3}) {
        player.SetStageTryMaxCount(times);
        int clears = 0;
        do {
            player.UpdateAutoPlayCount();
            ++clears;
        } while (player.PlayAgainRequired());
        // A clear is counted before the question whether to play again, so a maximum of 0 still
        // gives one round, like 1.
        EXPECT_EQ(clears, std::max(1, times));
        player.ResetAutoPlayCount();
    }
}

TEST_F(AutoPlay, AStagePlaysItselfToItsEnd) {
    // Stage 8 has turns to spare for 3 apples, while 2 turns can't bring 90, so one run is won and
    // one lost.
    Enter(8, "turns 99\ngoal apple 3");
    Enter(9, "turns 2\ngoal apple 90");
    for (const auto& [stage, line] :
         {std::pair("STAGE_8", "STAGE_8 cleared, "), {"STAGE_9", "STAGE_9 lost, 2 moves, goals "}}) {
        testing::internal::CaptureStdout();
        StageRun::Begin(stage);
        EXPECT_TRUE(WaitUntil(Application::IsQuitting, 300));
        EXPECT_EQ(Application::ExitCode(), 0);
        // The output must begin with this line; anything printed earlier fails the test. A lost
        // stage still exits with 0.
        EXPECT_EQ(testing::internal::GetCapturedStdout().find(line), 0u);
        // Otherwise the next stage would find the application already quitting, and its wait would
        // end at once.
        Application::Reset();
    }
}
