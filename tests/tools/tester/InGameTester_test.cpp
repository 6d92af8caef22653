/*
 * Plays stages by way of the InGameTester scene, whose panel takes a stage, a user, a time scale,
 * boosters and an auto-play count. Open loads the scene and waits for the panel; a test then fills
 * in fields, starts a stage, waits for IsPlaying and ends the stage through the game's own
 * objects. After that the panel comes back with the stage to offer next, or auto-play goes on by
 * itself. The deploy setting and the tester flag are global, so the fixture puts them back at its
 * end.
 */
#include "Online.h"
#include "app/LoadingManager.h"
#include "core/GameConfig.h"
#include "core/platform/QorBuildSettings.h"
#include "data/model/ServerModel.h"
#include "engine/Time.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Toggle.h"
#include "engine/objects/Scene.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/background/InGameBGPainter.h"
#include "stage/InGame.h"
#include "stage/InGameController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTouchController.h"
#include "stage/display/InGameUI.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/InGameDataManager.h"
#include "tools/AutoPlayManager.h"
#include "tools/journey/Sight.h"
#include "tools/tester/InGameTesterManager.h"

namespace {

class InGameTester : public Online {
protected:
    // The stage is ended first, while the tester's settings still hold; then the deploy kept at
    // construction is restored, so that later tests don't run as the tester.
    ~InGameTester() override {
        InGameStarter::EndRunningStage();
        QorBuildSettings::SetDeployForInGameTester(_deploy);
        GameConfig::INGAME_TESTER = false;
    }

    void Open() {
        ServeWrittenStages();
        Scene::Load("InGameTester");
        ASSERT_TRUE(WaitUntil(ShowsPanel));
        Frames(2);
    }
    static bool ShowsPanel() { return bool(GameObject::Find("InGameTesterUI")); }
    static bool IsPlaying(const std::string& stageId) {
        // Touch may not exist yet, so it is checked before it is asked. All the conditions
        // together mean that a player could make a move now.
        const auto& touch = InGameController::Instance().Touch();
        return InGameDataManager::it().CurrentStageId() == stageId && InGame::isInitialized && touch &&
               touch->IsTouchable() && !LoadingManager::Instance().IsShowing();
    }

    static void Press(std::string_view name) { Tap(WindowPoint(GameObject::Find(name)->transform->Position())); }
    static void PressStage(std::string_view stageId) {
        // The whole text has to match, so STAGE_1 doesn't find STAGE_10.
        for (const auto& label : GameObject::Find("tableView")->GetComponentsInChildren<Label>())
            if (label->GetText() == stageId) return Tap(WindowPoint(label->transform->Position()));
        ADD_FAILURE() << stageId << " is not in view";
    }
    static InputField& Field(std::string_view name) { return *GameObject::Find(name)->GetComponent<InputField>(); }
    static void Write(std::string_view name, std::string text) {
        Press(name);
        Field(name).SetText(std::move(text));
        Field(name).OnSubmit();
    }

private:
    QorBuildSettings::DEPLOY _deploy = QorBuildSettings::Deploy();
};

TEST_F(InGameTester, PlaysAStageAsAskedAndOffersTheNextAfterAClear) {
    Open();
    EXPECT_EQ(Field("inputFieldStageNo").GetText(), "STAGE_1");
    Write("inputFieldUserId", "somebody");
    Write("inputFieldTimeScale", "4");
    Press("Booster3002");
    PressStage("STAGE_9");
    EXPECT_FALSE(LoadingManager::Instance().IsShowing()) << "the first tap only selects";
    PressStage("STAGE_9");
    EXPECT_TRUE(InGameItemManager::it().IsEquipped(3002));
    EXPECT_FALSE(InGameItemManager::it().IsEquipped(3001));
    ASSERT_TRUE(WaitUntil([] { return IsPlaying("STAGE_9"); }));
    EXPECT_EQ(Time::scale, 4);
    EXPECT_EQ(InGameDataManager::it().InGameTesterUserId(), "somebody");
    EXPECT_EQ(InGameBGPainter::Instance()->GetLastBgId(), 4) << "the build's own bundle is installed";

    // Ending a stage without a clear offers the same one again, while the clear further down moves
    // on from STAGE_9 to STAGE_10.
    LayerManager::it().InGameUI()->EndStage();
    ASSERT_TRUE(WaitUntil(ShowsPanel));
    EXPECT_EQ(Field("inputFieldStageNo").GetText(), "STAGE_9");
    EXPECT_EQ(Field("inputFieldUserId").GetText(), "somebody");
    EXPECT_EQ(Field("inputFieldTimeScale").GetText(), "4.0");

    Frames(2);
    Press("BTN_start");
    ASSERT_TRUE(WaitUntil([] { return IsPlaying("STAGE_9"); }));
    InGameController::Instance().MissionFinisher()->ClearGame();
    ASSERT_TRUE(WaitUntil(ShowsPanel));
    EXPECT_EQ(Field("inputFieldStageNo").GetText(), "STAGE_10");
    EXPECT_EQ(InGameTesterManager::it().LastPlayedId, "STAGE_10");
}

TEST_F(InGameTester, PlaysTheStagesOfTheLastLoginWhenThisOneFails) {
    Open();
    // The first Open has logged in and left stages behind; after the reset the login fails with
    // 9999, and STAGE_1 has to start from what was kept.
    Engine::Reset();
    Order("init", {Fault::ERROR, 9999});
    Scene::Load("InGameTester");
    ASSERT_TRUE(WaitUntil(ShowsPanel)) << Sight::Describe();
    EXPECT_EQ(ServerModel::Instance().latestErrorCode(), 9999);
    Frames(2);
    Press("BTN_start");
    EXPECT_TRUE(WaitUntil([] { return IsPlaying("STAGE_1"); }));
}

TEST_F(InGameTester, OffersALostStageAgain) {
    Open();
    Write("inputFieldStageNo", "STAGE_9");
    Press("BTN_start");
    ASSERT_TRUE(WaitUntil([] { return IsPlaying("STAGE_9"); }));
    InGameController::Instance().MissionFinisher()->FailGame(true);
    // Closing the popups one after the other leads back to the panel, with the lost stage and not
    // the next.
    for (const std::string popup : {"PopupInGameFail", "PopupInGameStart"}) {
        ASSERT_TRUE(WaitUntil([&] { return Sight::TopPopup() == popup; })) << popup;
        Frames(60);
        Press("BTN_close");
    }
    ASSERT_TRUE(WaitUntil(ShowsPanel));
    EXPECT_EQ(Field("inputFieldStageNo").GetText(), "STAGE_9");
}

TEST_F(InGameTester, AutoPlayRepeatsAStageAndGoesOnToTheNext) {
    Open();
    Write("inputFieldStageNo", "STAGE_8");
    // "fast" is no number, so the stage runs at the scale of 1 expected below.
    Write("inputFieldTimeScale", "fast");
    Write("autoPlayCount", "2");
    Press("AutoPlay");
    Press("BTN_start");
    EXPECT_EQ(Time::scale, 1);
    // A count of 2 means two clears of STAGE_8 before STAGE_9 follows.
    for (int clear = 0; clear < 2; ++clear) {
        ASSERT_TRUE(WaitUntil([] { return IsPlaying("STAGE_8"); })) << clear;
        InGameController::Instance().MissionFinisher()->ClearGame();
        // Without this wait the next pass could find the same run still playing and clear it
        // twice.
        ASSERT_TRUE(WaitUntil([] { return !IsPlaying("STAGE_8"); }));
    }
    EXPECT_TRUE(WaitUntil([] { return IsPlaying("STAGE_9"); }));
    EXPECT_TRUE(AutoPlayManager::it().IsOn());
}

}  // namespace
