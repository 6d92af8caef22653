#include "tools/InGameTestModeUI.h"

#include "app/StartOptions.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/platform/QorBuildSettings.h"
#include "data/statics/Setting.h"
#include "engine/drawing/Renderer.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "tools/TestManager.h"

COMPONENT(InGameTestModeUI);

void InGameTestModeUI::Describe(Fields& field) {
    FIELDS(field, _freeMoveText, _testText, _testImage, BTN_freeMove, BTN_reset, BTN_clear, BTN_fail, BTN_test,
           BTN_background);
}

void InGameTestModeUI::Init() {
    if (GameConfig::INGAME_MAP_EDITOR) return ShowBGLayer(false);
    gameObject->SetActive(IsWanted());
    if (!IsWanted()) return;
    SetTestText("");
    SetTestImage(nullptr);
    ShowFreeMove();
}

// The builds with the buttons that win and lose a stage
static constexpr Setting INGAME_TEST_UI_VISIBLE{"ingame_test_ui_visible", "DEV"};

bool InGameTestModeUI::IsWanted() {
    const std::string builds = INGAME_TEST_UI_VISIBLE();
    const bool isAskedFor =
        StartOptions::Given().developer || builds.find(QorBuildSettings::DEPLOY_LEVEL()) != builds.npos;
    return isAskedFor && !QorBuildSettings::IsService();
}

void InGameTestModeUI::SetTestText(const std::string& text) {
    if (!_testText) return;
    _testText->SetText(text);
    _testText->gameObject->SetActive(!ExtensionMethod::IsNullOrEmpty(text));
}

void InGameTestModeUI::SetTestImage(Ref<Sprite> picture) {
    if (!_testImage) return;
    _testImage->sprite = picture;
    _testImage->SetEnabled(bool(picture));
}

static Ref<Renderer> Background() {
    const Ref<GameObject> layer = GameObject::Find("BgLayer");
    return layer ? layer->GetComponent<Renderer>() : nullptr;
}

void InGameTestModeUI::ShowBGLayer(bool visible) {
    if (const auto background = Background()) background->SetVisible(visible);
}

void InGameTestModeUI::ShowFreeMove() {
    _freeMoveText->color = TestManager::it().IsFreeSwapMode() ? Color{0, 1, 1, 1} : Color{1, 1, 1, 1};
}

void InGameTestModeUI::OnButtonEvent(Button& button) {
    const Ref<InGameMissionFinisher>& finisher = InGameController::Instance().MissionFinisher();
    if (BTN_freeMove == &button) {
        TestManager::it().ClickFreeMoveButton();
        ShowFreeMove();
    }
    if (BTN_reset == &button) finisher->RestartGameScene();
    if (BTN_clear == &button) finisher->ClearGame();
    if (BTN_fail == &button) Fail();
    if (BTN_test == &button) TestManager::it().OnTestButtonTouched();
    if (const auto background = Background(); background && BTN_background == &button)
        ShowBGLayer(!background->IsVisible());
}

void InGameTestModeUI::Fail() {
    InGameController& controllers = InGameController::Instance();
    if (EveryoneTubeManager::it().IsPlaying()) {
        EveryoneTubeManager::it().SetMovingNextLevel(false);
        controllers.MissionFinisher()->ProcessEveryoneTubeFailStep();
    } else if (!GameConfig::INGAME_MAP_EDITOR) {
        controllers.MissionFinisher()->FailGame(true,
                                                [] { InGameController::Instance().Flow()->OnKeepPlayingOnFail(); });
    }
}
