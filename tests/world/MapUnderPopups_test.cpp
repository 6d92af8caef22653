#include "data/model/records/UserAttr.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Button.h"
#include "engine/objects/MessageBroker.h"
#include "payment/PopupPaymentSuccess.h"
#include "server/UnseenRewards.h"
#include "shop/PopupCashShopV2.h"
#include "shop/PopupHeartShop.h"
#include "shop/PopupPassiveItemShop.h"
#include "stage/popups/PopupInGameStart.h"
#include "team/PopupTeamHome.h"
#include "team/PopupTeamIntro.h"
#include "tools/journey/Sight.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/popup/PopupManager.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/EdgeLight.h"
#include "world/OnTheMap.h"
#include "world/entry/WorldMapTutorial.h"
#include "world/hud/TopCoinUI.h"
#include "world/hud/WorldMapUI.h"

namespace {

// From one page to the next. Those of an arrival are in ArrivalRewards_test.cpp, too.
class MapBetweenPages : public OnTheMap {
protected:
    static constexpr int FLICKER = 2;  // that nobody sees

    MapBetweenPages() { OpenWindow(284, 160); }

    // The most light until that page is there, and has been for a moment.
    template <class Page> static int MostLightUntil() {
        int most = 0;
        EXPECT_TRUE(WaitUntil([&] {
            most = std::max(most, EdgeLight(*TakePicture()));
            const auto top = PopupManager::Instance().topPopup();
            return Cast<Page>(top) && top->IsOpened() && !top->IsAnimating();
        }));
        Wait(0.5);
        return most;
    }
    static void Press(const std::string& button) {
        for (const auto& one : PopupManager::Instance().topPopup()->gameObject->GetComponentsInChildren<Button>())
            if (one->gameObject->name == button) return one->Click();
        ADD_FAILURE() << "no " << button;
    }
    static void LoseAllHearts() {
        Server::Instance().userAttr_heart_decr({}, ServerModel::Instance().user_attr->heart, true, false);
    }
};

TEST_F(MapBetweenPages, StaysDarkOnTheWayToTheHeartShopAndBack) {
    Arrive();
    Wait(0.5);
    const int light = EdgeLight(*TakePicture());
    LoseAllHearts();
    ServerModel::Instance().user_attr->cash = 5000;
    WorldMapManager::Instance()->worldMapUI()->ShowPopupPuzzle({});
    MostLightUntil<PopupInGameStart>();
    const int dark = EdgeLight(*TakePicture());
    EXPECT_LT(dark, light * 2 / 3);

    Press("BTN_start");
    EXPECT_LE(MostLightUntil<PopupHeartShop>(), dark + FLICKER);
    Press("BTN_buy");
    EXPECT_LE(MostLightUntil<PopupPaymentSuccess>(), dark + FLICKER);
    Press("BTN_confirm");
    EXPECT_LE(MostLightUntil<PopupInGameStart>(), dark + FLICKER);

    Press("BTN_close");  // behind it nothing comes
    ASSERT_TRUE(WaitUntil([] { return PopupManager::Instance().hasNoPopup(); }));
    EXPECT_GT(EdgeLight(*TakePicture()), light * 9 / 10);
}

TEST_F(MapBetweenPages, StaysDarkOnTheWayToTheShopsAndBack) {
    Arrive();
    Wait(0.5);
    const int light = EdgeLight(*TakePicture());
    WorldMapManager::Instance()->worldMapUI()->ShowPopupPuzzle({});
    MostLightUntil<PopupInGameStart>();
    const int dark = EdgeLight(*TakePicture());
    Press("BTN_buy");  // the "+" of a booster
    EXPECT_LE(MostLightUntil<PopupPassiveItemShop>(), dark + FLICKER);
    Press("BTN_close");
    EXPECT_LE(MostLightUntil<PopupInGameStart>(), dark + FLICKER);

    GameObject::FindComponent<TopCoinUI>()->OnClick();
    MostLightUntil<PopupCashShopV2>();  // covers the map
    Press("BTN_close");
    ASSERT_TRUE(WaitUntil([] { return !PopupManager::Instance().GetPopup<PopupCashShopV2>(); }));
    EXPECT_LE(MostLightUntil<PopupInGameStart>(), dark + FLICKER);

    Press("BTN_buy");
    MostLightUntil<PopupPassiveItemShop>();
    PopupInGameStart::IsPreProcessing = true;  // as while the server is asked about the team's burrito
    PopupManager::Instance().topPopup()->Close(false);
    const auto hasStartButton = [] { return bool(Sight::Find(Sight::Buttons(), "BTN_stage")); };
    for (int frame = 0; frame < 60; ++frame, Frames(1)) ASSERT_LE(EdgeLight(*TakePicture()), dark + FLICKER) << frame;
    EXPECT_FALSE(hasStartButton()) << "lit on a dark map";
    PopupInGameStart::IsPreProcessing = false;
    Wait(0.5);
    EXPECT_GT(EdgeLight(*TakePicture()), light * 9 / 10) << "no page has come";
    EXPECT_TRUE(WaitUntil(hasStartButton));
}

// The lesson on teams gives the player the map, but their arrival goes on.
TEST_F(MapBetweenPages, StaysDarkBetweenTheFirstPagesOfTeamsAndTheNextReward) {
    Approach(19);
    ASSERT_TRUE(WaitUntil(IsLive));
    Server::Instance().stage_info_set({}, 20, 1, false, false);
    UnseenRewards::Add("away", "1:0:50");
    StartGame();
    ASSERT_TRUE(WaitUntil([] { return bool(GameObject::FindComponent<WorldMapTutorial>()); }));
    Wait(1);
    MessageBroker::Publish(CanvasDepthChanger::MessagePosition{
        CanvasDepthChanger::E_CANVAS_ID::Team,
        [](Vector3 badge) { Tap(WorldMapManager::Instance()->uiCamera()->WorldToScreen(badge)); }});
    MostLightUntil<PopupTeamIntro>();
    const int dark = EdgeLight(*TakePicture());

    Press("BTN_confirm");
    EXPECT_LE(MostLightUntil<PopupTeamHome>(), dark + FLICKER);
    Press("BTN_close");
    EXPECT_LE(MostLightUntil<PopupSubtitleMissionAllClear>(), dark + FLICKER);
}

}  // namespace
