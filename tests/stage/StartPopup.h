/*
 * Drives the popup before a stage against the local server: opening it, choosing items, playing,
 * giving up and returning to the map. The constructor puts the tables and stages in place, starts
 * the server and signs the player in; Reach then moves the player forward and Give hands out
 * goods. Open, PressPlay and GiveUp follow on each other, and GiveUp ends where Open does, with
 * the start popup on top. Their waits stop at the popup or state that the next step needs.
 */
#pragma once

#include "WithoutMap.h"
#include "app/LoadingManager.h"
#include "assets/Installed.h"
#include "data/TimeManager.h"
#include "data/model/records/StageInfo.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/Stage.h"
#include "data/statics/service/OfflineAction.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "server/offline/PlayingOffline.h"
#include "shop/PopupHeartShop.h"
#include "shop/PopupPassiveItemShop.h"
#include "stage/InGame.h"
#include "stage/InGameController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTouchController.h"
#include "stage/items/InGameItemManager.h"
#include "stage/popups/PopupInGameFail.h"
#include "stage/popups/PopupInGameLoseFerrow.h"
#include "stage/popups/PopupInGameStart.h"
#include "storage/LocalDataManager.h"
#include "ui/rewards/PopupAllClear.h"

// A player of the local server, who has cleared the stages before the one that a test names. No live event runs.
class StartPopup : public PlayingOffline {
protected:
    using OfflineAction = ServerStatics::OfflineAction;
    using EEquippedBy = InGameItemManager::EEquippedBy;
    static constexpr int ZUDAVU = 3001, SKUNK = 3002, CLEANER = 3003, FERROW = 3004;

    StartPopup() {
        // An empty table of events, set before the server starts.
        serverOptions.tables.Set("permanent_event", "[]");
        ServeWrittenStages();
        Start(true);
        LocalDataManager::Instance().Init("55");
        UseTexts("en");
        InstallAllDownloads();
        StandInForTheMap();
    }
    // Runs before the destructor of the base class, so the stage ends while the local server is
    // still there.
    ~StartPopup() override { InGameStarter::EndRunningStage(); }

    static InGameItemManager& Items() { return InGameItemManager::it(); }
    static int Owned(int item) { return InGameItemManager::OwnedCount(item); }
    static int Hearts() { return Model().user_attr->heart; }
    // Goes through the server's own way of granting, so the goods arrive as a purchase would.
    static void Give(const char* goods) { Offline().GrantAll(OfflineAction::ID_GET_ITEM_SHOP, goods); }
    // Plays no stage: each pass takes a heart and reports a clear, so the hearts come out even.
    // Whoever is already at the stage or beyond it is left alone.
    static void Reach(int stage) {
        while (Model().currentStage() < stage) {
            Calls().userAttr_heart_decr({}, 1, true, false);  // a clear gives it back
            ClearStage();
        }
    }

    // A popup is on top before it has finished opening. TapOn reads the place of a control at that
    // moment, so the animation has to be over.
    template <class Popup = PopupInGameStart> static bool Opens() {
        return WaitUntil([] { return Cast<Popup>(Top()) && Top()->IsOpened() && !Top()->IsAnimating(); }, 5);
    }
    static void Open() {
        PopupInGameStart::GoStage([](bool isHighLevel) { EXPECT_FALSE(isHighLevel); }, {}, {}, true);
        ASSERT_TRUE(Opens());
    }
    static void TapOn(const std::string& name) {
        const auto control = Control(name);
        ASSERT_TRUE(control) << name;
        // The control's middle is converted by the canvas of the top popup, so the control has to
        // lie in that popup.
        Tap(Top()->GetComponent<Canvas>()->WorldToScreen(control->WorldRect().Center()));
        Frames(2);
    }
    // The slots are numbered like the items without the 3000: 3003 is tapped at slot3.
    static void TapSlot(int item) { TapOn("slot" + std::to_string(item - 3000)); }
    static std::string TextOf(const std::string& name) { return Control(name)->GetComponent<Label>()->GetText(); }

    // No popup may be on top, as it would take the touches meant for the board.
    static bool IsPlayable() {
        return !Top() && InGame::isInitialized && InGameController::IsRunning() &&
               InGameController::Instance().Touch()->IsTouchable() && !LoadingManager::Instance().IsShowing();
    }
    static void PressPlay() {
        TapOn("BTN_start");
        // The popup has to go first, within a shorter limit. That way a press without effect fails
        // here and not in the long wait for the stage.
        ASSERT_TRUE(WaitUntil([] { return !Top(); }, 3));
        ASSERT_TRUE(WaitUntil(IsPlayable));
    }
    static void GiveUp() {
        // The popup about the failure comes up first, and leaving it brings back the one to start
        // with.
        InGameController::Instance().MissionFinisher()->FailGame(false);
        ASSERT_TRUE(Opens<PopupInGameFail>());
        Top()->Exit();
        ASSERT_TRUE(Opens());
    }
    // Returns the result instead of asserting it, so a test can also expect that the map doesn't
    // come.
    static bool ComesToTheMap() {
        return WaitUntil([] { return Scene::IsLoaded("WorldMap") && !LoadingManager::Instance().IsShowing(); }, 10);
    }

    // Counts all uploads in the list so far; to see those of one step, compare the counts before
    // and after it.
    int UploadCount() const { return int(std::ranges::count(Paths(), "offline/hb/log")); }
};
