#include "stage/display/InGameUI.h"

#include "Player.h"
#include "StageScene.h"
#include "assets/AssetbundleManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "engine/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/RectTransform.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "stage/InGameTurnCounter.h"
#include "stage/display/InGameSettingPanel.h"
#include "stage/display/InGameStageInfo.h"
#include "stage/display/InGameTopUI.h"
#include "tools/journey/Sight.h"

class StageDisplay : public StageScene {
protected:
    static InGameUI& Display() { return *LayerManager::it().InGameUI(); }
    static bool IsShown(std::string_view name) {
        const Ref<GameObject> panel = GameObject::Find(name);
        if (!panel) return false;
        const Ref<CanvasGroup> group = panel->GetComponentInParent<CanvasGroup>();
        return !group || group->alpha > 0;
    }
};

TEST_F(StageDisplay, ItCountsTurnsOrTime) {
    Enter(8, "seconds 90");
    Play(7);
    EXPECT_EQ(TextOf("stageKind"), "STAGE_INFO_MOVES");
    InGameController::Instance().TurnCounter()->UpdateTurn(true);
    EXPECT_EQ(TextOf("remainTurn"), "24");

    Leave();
    Play(8);
    EXPECT_EQ(TextOf("stageKind"), "STAGE_INFO_TIME");
    EXPECT_EQ(TextOf("remainTurn"), "1:30");
    for (const auto& [seconds, text] :
         {std::pair(65.0f, "1:05"), {59.2f, "1:00"}, {9.0f, "0:09"}, {0.0f, "0:00"}, {600.0f, "10:00"}}) {
        Display().UpdateTime(seconds);
        EXPECT_EQ(TextOf("remainTurn"), text);
    }
}

TEST_F(StageDisplay, ThePanelSlidesInBesideTheBoard) {
    constexpr float SHADOW = 10;
    for (const auto& [width, height] : {std::pair(1136, 640), {1600, 720}, {1080, 720}, {960, 720}}) {
        OpenWindow(width, height);
        Play(7);
        Wait(1);
        for (const char* panel : {"Turns", "missionPanelMask"}) {
            const Rect area = GameObject::Find(panel)->GetComponent<RectTransform>()->WorldRect();
            EXPECT_LT(area.Right() - SHADOW, GameConfig::LEFT_EDGE_POS_X) << width << " x " << height;
            EXPECT_GT(area.x + SHADOW, Camera::Main()->View().x) << width << " x " << height;
        }
        Leave();
        Screen::Close();
    }
}

TEST_F(StageDisplay, FollowsAWindowThatChangesItsShape) {
    constexpr float SHADOW = 10;
    OpenWindow();
    Play(7);
    Wait(1);
    for (const auto& [width, height] : {std::pair(1024, 768), {1000, 740}, {1600, 720}, {1136, 640}}) {
        SCOPED_TRACE(std::to_string(width) + " x " + std::to_string(height));
        OpenWindow(width, height);
        Frames(1);
        const auto panel = GameObject::Find("missionPanelMask")->GetComponent<RectTransform>();
        EXPECT_LT(panel->WorldRect().Right() - SHADOW, GameConfig::LEFT_EDGE_POS_X);
        EXPECT_GT(panel->WorldRect().x + SHADOW, Camera::Main()->View().x);
        EXPECT_GT(panel->WorldRect().width, 130) << "large enough to be read";
    }
}

TEST_F(StageDisplay, AnInterruptedDownloadCoversNothingAndCanBeTriedAgain) {
    const auto isWithinReach = [](const char* button) { return Sight::Find(Sight::Buttons(), button).has_value(); };
    AssetbundleManager& downloads = AssetbundleManager::Instance();
    downloads.ChangePreset(AssetbundleManager::E_PRESET::small);
    for (const auto& [width, height] : {std::pair(1136, 640), {1536, 640}, {960, 640}, {960, 720}}) {
        SCOPED_TRACE(std::to_string(width) + " x " + std::to_string(height));
        OpenWindow(width, height);
        Play(7);
        downloads.SetDisconnected();
        Wait(1);
        const auto view = GameObject::Find("BTN_DisConnect")->GetComponent<RectTransform>();
        EXPECT_GT(view->WorldRect().x, GameConfig::RIGHT_EDGE_POS_X);
        Tap(Sight::Find(Sight::Buttons(), "BTN_DisConnect").value());
        EXPECT_FALSE(GameObject::Find("BTN_DisConnect"));

        downloads.SetDisconnected();
        Display().SettingPanel()->OnEndBtnClicked();
        Wait(1);
        EXPECT_TRUE(isWithinReach("BTN_close"));
        EXPECT_FALSE(isWithinReach("BTN_DisConnect")) << "it lies above a popup";
        Leave();
        Screen::Close();
    }
}

// A player who leaves a stage never sees it without its sweets.
TEST_F(StageDisplay, ItsPictureStaysUntilALoadingScreenCoversIt) {
    OpenWindow();
    Play(7);
    Wait(1);
    const auto before = Screen::TakePicture();
    Display().EndStage();
    EXPECT_FALSE(InGameController::Instance().Active());
    const auto after = Screen::TakePicture();
    ASSERT_EQ(after.size(), before.size());
    size_t changed = 0;
    for (size_t i = 0; i < after.size(); ++i) changed += after[i] != before[i];
    EXPECT_LT(changed, before.size() / 100);
}

TEST_F(StageDisplay, TheVeryFirstStageShowsTheBoardAlone) {
    Enter(1);
    Play(1);
    for (const char* panel : {"stageInfo", "inGameMissionUI", "settingPanel"}) EXPECT_FALSE(IsShown(panel)) << panel;
    Input::PressKey(EKey::BACK);
    Frames(5);
    EXPECT_FALSE(GameObject::Find("BTN_quit"));

    // What is collected has somewhere to go all the same.
    const auto isCollecting = [] { return LayerManager::it().InGameMissionUI()->FlyingBlockCount() > 0; };
    for (int move = 0; move < 20 && !isCollecting(); ++move) {
        Player::FollowHint();
        WaitUntil(isCollecting, 3);
    }
    EXPECT_TRUE(isCollecting());
    EXPECT_TRUE(WaitUntil([&] { return !isCollecting(); }));

    Leave();
    Play(7);
    for (const char* panel : {"stageInfo", "inGameMissionUI", "settingPanel"}) EXPECT_TRUE(IsShown(panel)) << panel;
    Input::PressKey(EKey::BACK);
    EXPECT_TRUE(WaitUntil([] { return bool(GameObject::Find("BTN_quit")); }));
}

TEST_F(StageDisplay, TheBarsCountUpToWhatThePlayerHas) {
    Play(7);
    ServerModel::Instance().user_attr->cash = 12345;
    ServerModel::Instance().user_attr->star = 13;
    InGameTopUI& bars = *Display().TopUI();
    Display().ShowTopUI(true, true, true);
    bars.SetCashCount(12000);
    bars.SetStarCount(10);
    const auto cash = GameObject::Find("cashUI")->GetComponentInChildren<Label>();
    const auto stars = GameObject::Find("starUI")->GetComponentInChildren<Label>();
    EXPECT_EQ(cash->GetText(), "12,000");

    bars.UpdateUI(true, true);
    std::vector<std::string> shown{stars->GetText()};
    for (int i = 0; i < 3; ++i) {
        Frames(1);
        shown.push_back(stars->GetText());
    }
    EXPECT_EQ(shown, (std::vector<std::string>{"11", "12", "13", "13"}));
    EXPECT_NE(cash->GetText(), "12,345");
    Wait(0.5);
    EXPECT_EQ(cash->GetText(), "12,345");

    bars.SetCashCount(20000);  // more than there is
    bars.UpdateUI(true, false);
    Wait(1);
    EXPECT_EQ(cash->GetText(), "20,000");
    ServerModel::Instance().Init(true);
}
