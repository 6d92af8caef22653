#include "stage/display/InGameUI.h"

#include <algorithm>

#include "account/agegate/AgeGateManager.h"
#include "app/LoadingManager.h"
#include "app/SceneParamManager.h"
#include "assets/AssetbundleManager.h"
#include "core/GameConfig.h"
#include "core/platform/QORCommon.h"
#include "data/PTEnums.h"
#include "engine/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/CanvasScaler.h"
#include "engine/interface/Image.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/objects/Scene.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/combos/ComboCharacterEffect.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/cleaner/CleanerEnergyManager.h"
#include "puzzle/obstacles/cleaner/CleanerGaugeUI.h"
#include "stage/InGame.h"
#include "stage/InGameInitiator.h"
#include "stage/InGameStarter.h"
#include "stage/display/InGameDimmedLayer.h"
#include "stage/display/InGameSettingPanel.h"
#include "stage/display/InGameStageInfo.h"
#include "stage/display/InGameTopUI.h"
#include "stage/display/LastPicture.h"
#include "stage/display/LossVeil.h"
#include "stage/items/InGameItemManager.h"
#include "stage/items/ItemRemoveAtInfo.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tube/InGameEveryoneTubeUI.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "tools/InGameTestModeUI.h"
#include "ui/Fading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "world/script/MissionScriptEventManager.h"

COMPONENT(InGameUI);

void InGameUI::Describe(Fields& field) {
    FIELDS(field, _stageInfo, _inGameMissionUI, _cleanerGaugeUI, _normalDimmedLayer, _canvasDimmedImage, _lastPicture,
           _itemRemoveAtInfo, _settingPanel, _topUI, _testModeUI, _comboTobbleEffect, _comboQuenbyEffect,
           _comboPibbotasticEffect);
}

void InGameUI::Start() {
    MessageBroker::Subscribe<Screen::Resized>(*this, [this](const Screen::Resized&) {
        if (GameConfig::INGAME_MAP_EDITOR) return;
        Tween::Kill(*Camera::Main());
        Camera::Main()->size = InGameInitiator::CameraSize();
        FitToScreen();
    });
}

void InGameUI::Init() {
    LayerManager::it().SetInGameUI(this);
    _lastPicture->Hide();
    LossVeil::Set(false);
    HideDimmedImage(0);
    _stageInfo->Init();
    _inGameMissionUI->Init();
    _cleanerGaugeUI->Init();
    _itemRemoveAtInfo->Init();
    _normalDimmedLayer->Init();
    _eventUIController->Init(*CanvasTransform());
    _settingPanel->SetTouchable(true);
    _settingPanel->CheckGridButtons();
    _testModeUI->Init();

    const EveryoneTubeManager& tube = EveryoneTubeManager::it();
    if (tube.IsPlaying() && tube.CurrentLevel() > 1) return;  // all stays where the level before has left it
    const bool isVisible = !MissionManager::it().IsFirstInGameStage();
    SetVisible(isVisible);
    _inGameMissionUI->SetVisible(isVisible);
    SetUIInitialPosition();
    if (!tube.IsPlaying()) return;
    const auto panel =
        Template::LoadFor<InGameEveryoneTubeUI>("Prefabs/Ingame/UI/Event/EveryoneTube/InGameEveryoneTubeUI");
    _everyoneTubeUI = panel->Instantiate<InGameEveryoneTubeUI>(transform);
    _everyoneTubeUI->Init();
}

void InGameUI::Clear() {
    StopAllRoutines();
    _stageInfo->Clear();
    _cleanerGaugeUI->Clear();
    _itemRemoveAtInfo->Clear();
    _eventUIController->Clear();
}

static float NotchWidth() { return QORCommon::IsNotchScreen() ? GameConfig::IPHONE_X_RESOLUTION_X_DELTA : 0; }

// The panel at the left never covers the board: where there is little room beside it, the panel and its distance from
// the screen's edge are smaller.
float InGameUI::StageInfoScale() {
    constexpr float BOARD_RIM = 6;
    constexpr float BOARD_WIDTH = GameConfig::RIGHT_EDGE_POS_X - GameConfig::LEFT_EDGE_POS_X;
    const float seenWidth = 2 * InGameInitiator::CameraSize() * GameConfig::ScreenRatio();
    const float room = (1 - BOARD_WIDTH / seenWidth) / 2 * GetComponent<RectTransform>()->Size().x;
    return std::min(1.0f, (room - BOARD_RIM) / (LEFT_UI_POS_X + STAGE_INFO_HALF_WIDTH));
}

void InGameUI::FitToScreen() {
    const bool isWide = GameConfig::ScreenRatio() > GameConfig::RESOLUTION_4_3_RATIO;
    constexpr float DESIGN_RATIO = float(GameConfig::RESOLUTION_WIDTH) / GameConfig::RESOLUTION_HEIGHT;
    GetComponent<CanvasScaler>()->match = GameConfig::ScreenRatio() < DESIGN_RATIO ? 0 : 1;
    AssetbundleManager::ShowBelow(*GetComponent<Canvas>());
    const auto info = _stageInfo->GetComponent<RectTransform>();
    const float scale = StageInfoScale();
    const bool isShown = info->AnchoredPosition().x > 0;
    const float x = isShown ? LEFT_UI_POS_X * scale + NotchWidth() : -LEFT_UI_POS_X;
    info->transform->SetLocalScale(scale);
    info->SetPivot({0.5f, 0.5f});
    info->SetAnchors({0, isWide ? 1.0f : 0.5f});
    info->SetAnchoredPosition({x, isWide ? LEFT_UI_POS_Y : LEFT_UI_POS_Y_4_3_RATIO});
}

// Beyond the left edge.
void InGameUI::SetUIInitialPosition() {
    FitToScreen();
    const auto info = _stageInfo->GetComponent<RectTransform>();
    info->SetAnchoredPosition({-LEFT_UI_POS_X, info->AnchoredPosition().y});
    const auto gauge = _cleanerGaugeUI->GetComponent<RectTransform>();
    gauge->SetAnchoredPosition({GameConfig::INGAME_MAP_EDITOR ? -280 : -LEFT_UI_POS_X, gauge->AnchoredPosition().y});
    _settingPanel->SetPosition();
}

static void SlideTo(const Component& panel, float x, float seconds) {
    const auto rect = panel.GetComponent<RectTransform>();
    Tween::MoveAnchored(*rect, {x, rect->AnchoredPosition().y}, seconds);
}

void InGameUI::ShowUI() { StartRoutine(Co_ShowUI()); }
void InGameUI::HideUI() { StartRoutine(Co_HideUI()); }

Routine InGameUI::Co_ShowUI() {
    co_await Seconds(SECONDS_BEFORE_SLIDE);
    SlideTo(*_stageInfo, LEFT_UI_POS_X * StageInfoScale() + NotchWidth(), SLIDE_TIME);
    co_await Seconds(SECONDS_BEFORE_SLIDE);
    SlideTo(*_cleanerGaugeUI, LEFT_UI_POS_X + NotchWidth(), SLIDE_TIME);
    co_await _eventUIController->Co_ShowUI();
}

Routine InGameUI::Co_HideUI() {
    co_await Seconds(SECONDS_BEFORE_SLIDE);
    SlideTo(*_stageInfo, -LEFT_UI_POS_X, SLIDE_TIME);
    co_await Seconds(SECONDS_BEFORE_SLIDE);
    SlideTo(*_cleanerGaugeUI, -LEFT_UI_POS_X, SLIDE_TIME);
    co_await _eventUIController->Co_HideUI();
}

// The stage's info stays at work unseen: what the player collects flies to the goals below it.
void InGameUI::SetVisible(bool visible) {
    _stageInfo->GetComponent<CanvasGroup>()->alpha = visible ? 1 : 0;
    _settingPanel->gameObject->SetActive(visible);
}

void InGameUI::RevealStageInfo() {
    if (!MissionManager::it().IsFirstInGameStage()) return;
    _inGameMissionUI->SetVisible(true);
    Tween::Fade(*_stageInfo->GetComponent<CanvasGroup>(), 1, SLIDE_TIME);
}

void InGameUI::SetUIButtonTouchable(bool touchable) {
    _itemRemoveAtInfo->SetTouchable(touchable);
    _settingPanel->SetTouchable(touchable);
}

void InGameUI::ShowTopUI(bool /*heart*/, bool cash, bool star) { _topUI->Show(cash, star); }
void InGameUI::HideTopUI() { _topUI->SlideOut(); }

// It may still be on its way out.
void InGameUI::ShowDimmedImage(float seconds) {
    LossVeil::Set(false);
    if (seconds > 0 && !_canvasDimmedImage->gameObject->IsActiveSelf()) _canvasDimmedImage->SetAlpha(0);
    Fading::Show(*_canvasDimmedImage->gameObject, 0);
    if (seconds == 0) return;
    Tween::Kill(*_canvasDimmedImage);
    Tween::Fade(*_canvasDimmedImage, DIMMED_ALPHA, seconds);
}

void InGameUI::HideDimmedImage(float seconds) {
    Tween::Kill(*_canvasDimmedImage);
    if (seconds == 0) _canvasDimmedImage->gameObject->SetActive(false);
    else Tween::Fade(*_canvasDimmedImage, 0, seconds);
}

void InGameUI::TurnOffLights(float seconds) { Tween::Fade(*_canvasDimmedImage, 1, seconds); }

void InGameUI::KeepLastPicture() {
    const bool isDark = _canvasDimmedImage->IsActiveAndEnabled() && _canvasDimmedImage->color.a == 1;
    if (!isDark) _lastPicture->Show();
}

void InGameUI::UpdateTime(float secondsLeft) { _stageInfo->UpdateTime(secondsLeft); }
Ref<Transform> InGameUI::GetTurnCountTransform() const { return _stageInfo->RemainTurnTransform(); }
Vector3 InGameUI::GetTurnCountPosition() const { return _stageInfo->RemainTurnTransform()->Position(); }

void InGameUI::UpdateProgressUI(float value) { _cleanerGaugeUI->UpdateProgressUI(value); }
void InGameUI::CutProgressBar() { _cleanerGaugeUI->CutGauge(); }
void InGameUI::FlyCleaner(int cell, std::function<void()> onArrived) {
    _cleanerGaugeUI->DisplayCreateNewCleanerAnimation(cell, std::move(onArrived));
}
Vector3 InGameUI::GetComboGaugePos() const { return _cleanerGaugeUI->transform->Position(); }

bool InGameUI::IsStable() const {
    return !CleanerEnergyManager::it().IsCreatingCleaner() && _eventUIController->IsStable();
}

void InGameUI::OnItemRemoveAtClicked() { InGameItemManager::it().ActivateItem(PTEnums::INGAME_AX); }
void InGameUI::UnselectAxButton() { _itemRemoveAtInfo->Unselect(); }
void InGameUI::UpdateAxButtonData(bool decrease) {
    if (decrease) _itemRemoveAtInfo->DecreaseCount();
    else _itemRemoveAtInfo->SetContents(false);
}

void InGameUI::EndStage() {
    InGameStarter::EndRunningStage();
    if (GameConfig::INGAME_TESTER) return Scene::Load("InGameTester");
    SceneParamManager::Instance().SetStageEndParam(false);
    LoadingManager::Instance().LoadScene("WorldMap", LoadingManager::ELoadingType::DAILY_PICTURE);
}

void InGameUI::Update() {
    if (!Input::KeyPressed(EKey::BACK) || AgeGateManager::Instance().OnBackButton() || !TakesBackKey()) return;
    if (const auto popup = PopupManager::Instance().topPopup()) popup->OnAndroidBackbutton();
    else _settingPanel->OnEndBtnClicked();
}

// A popup decides by itself what the key does. Without one it asks whether to leave, as long as there is an attempt.
bool InGameUI::TakesBackKey() const {
    const auto popup = PopupManager::Instance().topPopup();
    if (MissionScriptEventManager::Instance().playingEvent() ||
        AssetbundleManager::Instance().IsFullScreenDownloading() || LoadingManager::Instance().IsShowing() ||
        SimpleLoading::Covers(popup))
        return false;
    if (popup) return true;
    const InGameTutoManager& tutorial = InGameTutoManager::it();
    return InGame::isInitialized && InGame::IsGamePlaying && _settingPanel->settingBtnTouchable() &&
           (GameConfig::INGAME_TESTER || !(tutorial.IsWatingForIdle() || tutorial.IsPlaying())) &&
           !MissionManager::it().IsFirstInGameStage();
}
