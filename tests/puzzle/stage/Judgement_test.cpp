/*
 * Plays stages in their scene and checks when a win or a loss takes effect. The mission checker
 * reaches its verdict first, and the flow status leaves NORMAL for LASTPANG or FAIL only some time
 * later; the tests work in the gap between the two. They use up the turns or report collected
 * goals directly, let time pass with Wait or WaitUntil, and then look at the checker, the flow and
 * the goal panel. The last two tests open stage 8 themselves instead of using the fixture for
 * stage 7.
 */
#include <cmath>

#include "data/PTEnums.h"
#include "engine/objects/Transform.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/tiles/BoardTileFactory.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/goals/MissionManager.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/StageScene.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/Attempt.h"

// The stage wants thirty apples in 25 turns.
class Judgement : public StageScene {
protected:
    static constexpr int APPLE = 1;

    Judgement() { Play(7); }

    static InGameController& Stage() { return InGameController::Instance(); }
    static EInGameFlowState Status() { return Stage().Flow()->CurrentStatus(); }
    // Spends the turns on the counter itself without a move on the board, so the goal stays open
    // and running out of turns means a failure.
    static void UseUpTurns() {
        while (Stage().TurnCounter()->HasRemainTurnOrTime()) Stage().TurnCounter()->UpdateTurn(true);
    }
    // Thirty is the whole goal, so the manager has a clear at once, while the panel catches up
    // only after the given seconds.
    static void CollectApples(float secondsUntilShown) {
        for (int i = 0; i < 30; ++i) MissionManager::it().UpdateMission(APPLE, secondsUntilShown);
    }
    static int ApplesLeftOnPanel() { return LayerManager::it().InGameMissionUI()->GetMissionUIItemCount(APPLE); }
};

TEST_F(Judgement, AClearWaitsForThePanelAndWinsOverAFailure) {
    UseUpTurns();
    Wait(0.2);
    CollectApples(2);
    // The verdict is there immediately, but the panel needs 2 seconds to show the apples. After
    // 1.5 seconds the flow must still be NORMAL, and once it changes the panel has counted down to
    // 0.
    EXPECT_TRUE(Stage().MissionChecker()->IsClearOrFail());
    Wait(1.5);
    EXPECT_EQ(Status(), EInGameFlowState::NORMAL);
    ASSERT_TRUE(WaitUntil([] { return Status() != EInGameFlowState::NORMAL; }));
    EXPECT_EQ(Status(), EInGameFlowState::LASTPANG);
    EXPECT_EQ(ApplesLeftOnPanel(), 0);
}

TEST_F(Judgement, AFailureThatIsAlreadyJudgedGivesWayToo) {
    UseUpTurns();
    // No apple has been collected yet, so the verdict waited for here can only be the failure. The
    // apples that follow turn it into a win, and the log says that a success was handled after a
    // failure.
    ASSERT_TRUE(WaitUntil([] { return Stage().MissionChecker()->IsClearOrFail(); }));
    CollectApples(0.1f);
    ExpectLog(ELog::ERROR, "인게임 실패 처리 후 성공 처리");
    ASSERT_TRUE(WaitUntil([] { return Status() != EInGameFlowState::NORMAL; }));
    EXPECT_EQ(Status(), EInGameFlowState::LASTPANG);
}

TEST_F(Judgement, ARestartLeavesTheOldOneBehind) {
    // The restart comes once shortly after the turns ran out and once later, so that it meets the
    // judgement at different points.
    for (const double judgedFor : {0.1, 0.5}) {
        UseUpTurns();
        Wait(judgedFor);
        InGameStarter::Restart();
        ASSERT_TRUE(WaitUntil(IsPlayable));
        // Gives a judgement left over from the old run the time to strike, if there were one.
        Wait(2);
        EXPECT_EQ(Status(), EInGameFlowState::NORMAL) << judgedFor;
        EXPECT_FALSE(Stage().MissionChecker()->IsClearOrFail()) << judgedFor;
        EXPECT_EQ(Stage().TurnCounter()->RemainTurn(), 25) << judgedFor;
    }
    UseUpTurns();  // the new run has a judgement of its own
    ASSERT_TRUE(WaitUntil([] { return Status() != EInGameFlowState::NORMAL; }));
    EXPECT_EQ(Status(), EInGameFlowState::FAIL);
}

// A blender finds its colour beside it while the boosters still come.
TEST_F(StageScene, WhatIsWonBeforeTheFirstMoveIsWonOnceTheBoardTakesTouches) {
    const auto flow = [] { return InGameController::Instance().Flow()->CurrentStatus(); };
    // Colour 1 is not among the colours 2 to 6 and stands once on the board, beside the blender A,
    // so the single juice wanted is won without a move.
    const char* stage = "name STAGE_8\ncolours 2 3 4 5 6\nturns 9\ngoal juice 1\nA blender 1\nboard\n"
                        "    o o o o o\n    o 1 A o o\n    o o o o o\n";
    // The stage is stored in its packed form, and this has to happen before Open reads the entry.
    Enter(8).data = StageFileExporter::ToText(StageText::Read(stage).value(), true);
    for (const int booster : {PTEnums::INGAME_ZUDAVU, PTEnums::INGAME_SKUNK})
        InGameItemManager::it().EquipPassiveItem(booster, InGameItemManager::EEquippedBy::NORMAL);
    Open(8);
    ASSERT_TRUE(WaitUntil(
        [] { return InGame::isInitialized && InGameController::Instance().MissionChecker()->CheckMissionClear(); }));
    // The goal is already met, but while the boosters are still coming the board takes no touches,
    // and the stage must count neither as won nor as judged.
    Wait(0.5);
    EXPECT_FALSE(IsPlayable());
    EXPECT_FALSE(Attempt::IsWon() || InGameController::Instance().MissionChecker()->IsClearOrFail());

    ASSERT_TRUE(WaitUntil([]() -> bool { return Attempt::IsWon(); }));
    // The win is recorded before the flow moves on, so both states can be seen one after the
    // other.
    EXPECT_EQ(flow(), EInGameFlowState::NORMAL) << "all boosters have come";
    ASSERT_TRUE(WaitUntil([&] { return flow() == EInGameFlowState::LASTPANG; }));
    // The condition is checked anew on every poll, so the flow may not leave LASTPANG for another
    // state as long as the stage runs.
    EXPECT_TRUE(WaitUntil([&] {
        EXPECT_TRUE(!InGameController::IsRunning() || flow() == EInGameFlowState::LASTPANG);
        return !InGameController::IsRunning();
    }));
}

TEST_F(StageScene, CollectedTilesFlyToTheirGoal) {
    Enter(8, "turns 25\ngoal ice 2");
    Play(8);
    constexpr int CELL = 38, IN_POOL = -1;  // in the sixth column
    constexpr double FLIGHT = 0.5;
    constexpr int ICE_GOAL = MissionData::TYPE_BOARD_TILE_DELTA + EBoardTileType::ICE_LV_1;
    InGameMissionUI& panel = *LayerManager::it().InGameMissionUI();
    // Takes a tile from the pool, puts it on the effect layer at the place of its cell and hands
    // it to the panel, which flies it to the goal.
    const auto takeOff = [&] {
        const Ref<BoardTile> tile = InGameObjectPoolManager::it().BoardTileFactory().GetBoardTileAt(
            CELL, *LayerManager::it().EffectLayer()->transform, EBoardTileType::ICE_LV_1);
        tile->transform->SetLocalPosition(Coordinate::ToBlockPosition(CELL));
        panel.FlyObject(*tile);
        return tile;
    };
    const Ref<BoardTile> tile = takeOff();
    // Measured anew on each call from where the tile is now, and only in the plane.
    const auto distance = [&] {
        const Vector2 way = Vector2(tile->transform->Position()) - Vector2(panel.GetMissionUIPosition(ICE_GOAL));
        return std::hypot(way.x, way.y);
    };
    EXPECT_GT(distance(), 300);
    // Three frames before the end the tile is near its goal but still counts as flying. Four
    // frames more bring it one frame past the end, and by then it must be back in the pool, where
    // its type is -1.
    Wait(FLIGHT - 3 * FRAME);
    EXPECT_LT(distance(), 100);
    EXPECT_EQ(panel.FlyingBlockCount(), 1);
    Wait(4 * FRAME);
    EXPECT_EQ(panel.FlyingBlockCount(), 0);
    EXPECT_EQ(tile->Type(), IN_POOL);

    const Ref<BoardTile> late = takeOff();
    Wait(FLIGHT / 2);
    // Halfway through the flight, Clear has to return the tile at once. The wait after it covers
    // the moment of the planned arrival, which must not change the count again.
    panel.Clear();  // the stage ends before it arrives
    EXPECT_EQ(late->Type(), IN_POOL);
    Wait(FLIGHT);
    EXPECT_EQ(panel.FlyingBlockCount(), 0);
}
