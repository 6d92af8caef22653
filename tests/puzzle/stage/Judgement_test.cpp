#include "puzzle/stage/InGameMissionChecker.h"
#include "puzzle/stage/InGameMissionUI.h"
#include "puzzle/stage/MissionManager.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/StageScene.h"

// The stage wants thirty apples in 25 turns.
class Judgement : public StageScene {
protected:
    static constexpr int APPLE = 1;

    Judgement() { Play(7); }

    static InGameController& Stage() { return InGameController::Instance(); }
    static EInGameFlowState Status() { return Stage().Flow()->CurrentStatus(); }
    static void UseUpTurns() {
        while (Stage().TurnCounter()->HasRemainTurnOrTime()) Stage().TurnCounter()->UpdateTurn(true);
    }
    static void CollectApples(float secondsUntilShown) {
        for (int i = 0; i < 30; ++i) MissionManager::it().UpdateMission(APPLE, secondsUntilShown);
    }
    static int ApplesLeftOnPanel() { return LayerManager::it().InGameMissionUI()->GetMissionUIItemCount(APPLE); }
};

TEST_F(Judgement, AClearWaitsForThePanelAndWinsOverAFailure) {
    UseUpTurns();
    Wait(0.2);
    CollectApples(2);
    EXPECT_TRUE(Stage().MissionChecker()->IsClearOrFail());
    Wait(1.5);
    EXPECT_EQ(Status(), EInGameFlowState::NORMAL);
    ASSERT_TRUE(WaitUntil([] { return Status() != EInGameFlowState::NORMAL; }));
    EXPECT_EQ(Status(), EInGameFlowState::LASTPANG);
    EXPECT_EQ(ApplesLeftOnPanel(), 0);
}

TEST_F(Judgement, AFailureThatIsAlreadyJudgedGivesWayToo) {
    UseUpTurns();
    ASSERT_TRUE(WaitUntil([] { return Stage().MissionChecker()->IsClearOrFail(); }));
    CollectApples(0.1f);
    ExpectLog(ELog::ERROR, "인게임 실패 처리 후 성공 처리");
    ASSERT_TRUE(WaitUntil([] { return Status() != EInGameFlowState::NORMAL; }));
    EXPECT_EQ(Status(), EInGameFlowState::LASTPANG);
}

TEST_F(Judgement, ARestartLeavesTheOldOneBehind) {
    for (const double judgedFor : {0.1, 0.5}) {
        UseUpTurns();
        Wait(judgedFor);
        InGameStarter::Restart();
        ASSERT_TRUE(WaitUntil(IsPlayable));
        Wait(2);
        EXPECT_EQ(Status(), EInGameFlowState::NORMAL) << judgedFor;
        EXPECT_FALSE(Stage().MissionChecker()->IsClearOrFail()) << judgedFor;
        EXPECT_EQ(Stage().TurnCounter()->RemainTurn(), 25) << judgedFor;
    }
    UseUpTurns();                                            // the new run has a judgement of its own
    ASSERT_TRUE(WaitUntil([] { return Status() != EInGameFlowState::NORMAL; }));
    EXPECT_EQ(Status(), EInGameFlowState::FAIL);
}
