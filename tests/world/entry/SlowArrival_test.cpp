#include "SlowAnswers.h"
#include "app/PopupExitApp.h"
#include "events/EventRound.h"
#include "server/ServerRequestManager.h"
#include "shop/PopupHeartShop.h"
#include "stage/records/InGameDataManager.h"
#include "ui/SimpleLoading.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"

namespace {

// A player comes back from a stage while each answer takes its time.
class LateAnswersAtArrival : public OnEventDays {
protected:
    void ComeToRest() {
        Approach(16);
        ASSERT_TRUE(WaitUntil([] {
            if (Top()) Top()->OnAndroidBackbutton();
            return IsLive() && PopupManager::Instance().hasNoPopup();
        }));
        Wait(2);
    }
    static void EnterStage() {
        InGameStarter::Start("STAGE_16", 1);
        ASSERT_TRUE(WaitUntil([] { return InGame::isInitialized && !LoadingManager::Instance().IsShowing(); }));
    }
    void LeaveStage(double secondsPerAnswer) const {
        answers.Take(secondsPerAnswer);
        InGameController::Instance().Flow()->MoveToWorldMap(false, true);
        ASSERT_TRUE(answers.Until(
            [] { return Scene::Active().Name() == "WorldMap" && !LoadingManager::Instance().IsShowing(); }));
    }

    const SlowAnswers answers{serverOptions};
};

}  // namespace

TEST_F(LateAnswersAtArrival, OpenTheMapWithinSecondsHoweverManyItAwaits) {
    ServeEvents(R"([{"id": 1, "event_id": 18, "subevent_id": 7}, {"id": 2, "event_id": 19, "subevent_id": 7},
                    {"id": 3, "event_id": 21, "subevent_id": 7}, {"id": 4, "event_id": 40, "subevent_id": 7}])");
    ComeToRest();
    for (const double seconds : {1., 2.}) {
        SCOPED_TRACE(seconds);
        EnterStage();
        LeaveStage(seconds);
        EXPECT_TRUE(answers.Until(IsLive, 5));
        answers.Run(seconds * 1.5);
        EXPECT_TRUE(ServerRequestManager::Instance().IsWaitingForServerResponse()) << "the arrival goes on meanwhile";
        EXPECT_FALSE(SimpleLoading::IsShowing());
        answers.Take(0);
        Wait(5);
    }
}

TEST_F(LateAnswersAtArrival, BringNothingOverWhatThePlayerHasOpenedSince) {
    ServeRows("events", R"([{"id": 1, "campaign": "reach", "condition_type": 701, "condition_val": "17",
        "item_ids": "1:0:77", "title": "EVENT_DONE", "start": "2026-01-01", "ui_out": "2099-01-01"}])");
    ComeToRest();
    Device::SetNetworkStatus("NOT_CONNECTED");
    Visit(true);
    ASSERT_TRUE(WaitUntil(IsLive));
    Device::SetNetworkStatus("WIFI");

    EnterStage();
    InGameDataManager::it().SetLastGameResult(0);
    LeaveStage(4);
    ASSERT_TRUE(answers.Until(IsLive, 5));
    PopupManager::Instance().Show<PopupExitApp>();
    answers.Run(20);
    EXPECT_EQ(PopupManager::Instance().displayedPopupCount(), 1);
    Top()->OnAndroidBackbutton();
    EXPECT_TRUE(answers.Until([] { return IsOnTop(typeid(PopupSubtitleMissionAllClear)); }));
    ServerModel::Instance().user_attr->heart = 0;
    Top()->OnAndroidBackbutton();
    EXPECT_TRUE(answers.Until([] { return IsOnTop(typeid(PopupHeartShop)); }));
}
