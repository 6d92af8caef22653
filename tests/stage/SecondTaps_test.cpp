// Two quick taps where the second popup has a button in the same place.
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "stage/StartPopup.h"
#include "stage/display/InGameSettingPanel.h"
#include "stage/display/InGameUI.h"
#include "stage/popups/PopupInGameExit.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameDataManager.h"

class SecondTaps : public StartPopup {
protected:
    static Vector2 PlaceOf(const std::string& name, Vector2 fromMiddle = {}) {
        const auto canvas = Top()->GetComponent<Canvas>();
        return canvas->WorldToScreen(Control(name)->WorldRect().Center()) + fromMiddle;
    }
    // As long as somebody may who hasn't seen yet that another popup is there.
    template <class Popup> static void TapUntilThereIs(Vector2 place) {
        const auto isThere = [] { return Cast<Popup>(Top()) && !Top()->IsAnimating() && Top()->HasBeenThereFor(0.5); };
        for (int taps = 0; taps < 80 && !isThere(); ++taps) {
            TapAtOnce(place);
            Wait(0.1);
        }
        EXPECT_TRUE(isThere());
    }
};

TEST_F(SecondTaps, OnPlayWithoutAHeartBuyNone) {
    Reach(12);
    Give("1:0:5000");
    Calls().userAttr_heart_decr({}, Hearts(), true, false);
    Open();
    const int cash = Model().user_attr->cash;
    TapUntilThereIs<PopupHeartShop>(PlaceOf("BTN_start", {0, 15}));
    EXPECT_EQ(Model().user_attr->cash, cash);
    EXPECT_EQ(Hearts(), 0);
    TapOn("BTN_buy");
    EXPECT_TRUE(WaitUntil([] { return Hearts() > 0; }, 5));
}

TEST_F(SecondTaps, OnLeaveDontBeginAnew) {
    Reach(12);
    Open();
    PressPlay();
    const int hearts = Hearts();
    LayerManager::it().InGameUI()->SettingPanel()->OnEndBtnClicked();
    ASSERT_TRUE(Opens<PopupInGameExit>());
    TapUntilThereIs<PopupInGameStart>(PlaceOf("BTN_quit"));
    EXPECT_EQ(Hearts(), hearts);
}

// The last goal is met while they are asked whether to go on.
TEST_F(SecondTaps, AndSweptPopupsLoseNoStage) {
    Reach(12);
    Open();
    PressPlay();
    InGameController::Instance().MissionFinisher()->FailGame(true);
    ASSERT_TRUE(Opens<PopupInGameFail>());
    Top()->OnAndroidBackbutton();
    Wait(1);
    PopupManager::Instance().CloseAll();
    Wait(1);
    ASSERT_TRUE(Opens<PopupInGameFail>()) << "is asked again";
    EXPECT_TRUE(Attempt::IsOn());

    const int losses = InGameDataManager::it().GetStageFailCount();
    InGameController::Instance().MissionChecker()->ProcessClear();
    Wait(3);
    EXPECT_TRUE(Attempt::IsWon());
    EXPECT_FALSE(Cast<PopupInGameFail>(Top()));
    EXPECT_EQ(InGameDataManager::it().GetStageFailCount(), losses);
    EXPECT_TRUE(WaitUntil([] { return Model().currentStage() == 13; }, 30));
}
