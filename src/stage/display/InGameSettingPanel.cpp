#include "stage/display/InGameSettingPanel.h"

#include "core/GameConfig.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "data/model/ServerModel.h"
#include "engine/interface/Button.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/goals/MissionManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/display/InGameUI.h"
#include "stage/display/grid/UIGridButtonParent.h"
#include "stage/items/InGameItemManager.h"
#include "stage/popups/PopupInGameExit.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "tools/InGameTestModeUI.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "ui/widgets/UiHelper.h"

COMPONENT(InGameSettingPanel);

void InGameSettingPanel::Describe(Fields& field) {
    FIELDS(field, _bgImage, _btnSetting);
    field("btnBgSoundOn", _music.on);
    field("btnBgSoundOff", _music.off);
    field("btnEffectSoundOn", _effects.on);
    field("btnEffectSoundOff", _effects.off);
    FIELDS(field, _btnEnd, _btnFold, _settingImage, _settingShadowImage, gridButtonParent);
}

void InGameSettingPanel::SetPosition() {
    const float notch = QORCommon::IsNotchScreen() ? GameConfig::IPHONE_X_RESOLUTION_X_DELTA : 0;
    GetComponent<RectTransform>()->SetAnchoredPosition({START_X_POS - notch, PANEL_Y_POS});
}

void InGameSettingPanel::CheckGridButtons() { gridButtonParent->CheckAll(*this); }

void InGameSettingPanel::SetTouchable(bool touchable) {
    if (!touchable) ClosePanel();
    _settingBtnTouchable = touchable;
    _popupOpened = false;  // a clear takes the question away without an answer
}

void InGameSettingPanel::Update() {
    const bool isOpen = InGameItemManager::it().ActiveItem() < 1;
    if (_btnSetting->interactable != isOpen) UiHelper::SetOpen(*_btnSetting, isOpen);
}

void InGameSettingPanel::OnButtonEvent(Button& button) {
    if (_btnSetting == &button) return OnSettingBtnClicked();
    if (!_panelOpened) return;  // the others can still be hit while they fold away
    if (_btnFold == &button) OnSettingBtnClicked();
    else if (_music.target == &button) OnBGMBtnClicked();
    else if (_effects.target == &button) OnEffectBtnClicked();
    else if (_btnEnd == &button) OnEndBtnClicked();
}

// Folding

void InGameSettingPanel::OnSettingBtnClicked() {
    if (!_settingBtnTouchable || InGameItemManager::it().ActiveItem() >= 1) return;
    SoundManager::Instance().PlaySFX("UI_Button_Setting");
    if (_panelOpened) ClosePanel();
    else OpenPanel();
}

static void HideTestModeUI() { LayerManager::it().InGameUI()->TestModeUI()->gameObject->SetActive(false); }

void InGameSettingPanel::OpenPanel() {
    _panelOpened = true;
    _popupOpened = false;
    ClearTween();
    SetSoundButtons();
    MoveParts(true);
    if (QorBuildSettings::IsDev()) HideTestModeUI();
    SoundManager::Instance().PlaySFX("UI_Button_Setting_Open");
    gridButtonParent->FadeOut();
}

void InGameSettingPanel::ClosePanel() {
    if (!_panelOpened) return;
    _panelOpened = _popupOpened = false;
    ClearTween();
    MoveParts(false);
    if (QorBuildSettings::Deploy() == QorBuildSettings::DEPLOY::DEV) HideTestModeUI();
    gridButtonParent->FadeIn();
}

void InGameSettingPanel::ClearTween() {
    Tween::Kill(*_bgImage);
    Tween::Kill(*_settingImage);
    Tween::Kill(*_settingShadowImage);
    for (const auto& button : {_music.target, _effects.target, _btnEnd, _btnFold})
        if (button) Tween::Kill(*button->transform);
}

void InGameSettingPanel::MoveParts(bool unfolds) {
    constexpr float OPEN_HEIGHT = -START_Y_POS + 2 * BUTTON_INTERVAL + MAX_IMAGE_SIZE - DIFF_BIG_SMALL;
    constexpr float OPEN_FOLD_POS = START_Y_POS + FOLD_IMAGE_HALF_HEIGHT - 3 * BUTTON_INTERVAL;
    const EEase ease = unfolds ? EEase::OUT_BACK : EEase::IN_BACK;

    _bgImage->gameObject->SetActive(true);
    Tween::Size(*_bgImage, {MIN_IMAGE_SIZE, unfolds ? OPEN_HEIGHT : MIN_IMAGE_SIZE}, FOLD_TIME)
        .Ease(ease)
        .OnComplete([this, unfolds] { _bgImage->gameObject->SetActive(unfolds); });
    int place = 0;
    for (const Ref<Button>& button : {_music.target, _effects.target, _btnEnd}) {
        button->gameObject->SetActive(true);
        SlideButton(button, unfolds ? START_Y_POS - float(place) * BUTTON_INTERVAL : 0, ease,
                    FIRST_SLIDE_TIME + place * SLIDE_TIME_STEP,
                    [button, unfolds] { button->gameObject->SetActive(unfolds); });
        ++place;
    }
    SlideButton(_btnFold, unfolds ? OPEN_FOLD_POS : FOLD_IMAGE_INITIAL_POS, ease, FOLD_TIME, {});
    for (const auto& gear : {_settingImage, _settingShadowImage})
        Tween::Rotate(*gear, {0, 0, unfolds ? GEAR_TURN : -GEAR_TURN}, FOLD_TIME).Relative();
}

void InGameSettingPanel::SlideButton(const Ref<Button>& button, float y, EEase ease, double seconds,
                                     OnButtonSlided onSlided) {
    if (button) Tween::MoveLocalY(*button->transform, y, seconds).Ease(ease).OnComplete(std::move(onSlided));
}

// Sound

void InGameSettingPanel::SoundSwitch::Show(bool isOn) {
    on->gameObject->SetActive(isOn);
    off->gameObject->SetActive(!isOn);
    target = isOn ? on : off;
}

bool InGameSettingPanel::SoundSwitch::Flip() {
    Tween::Complete(*target->transform);  // the end of its slide would show it again
    const Vector3 place = target->transform->LocalPosition();
    const bool isOn = target == off;
    if (isOn) SoundManager::Instance().PlaySFX("UI_Button_SettingCheck");
    Show(isOn);
    target->transform->SetLocalPosition(place);
    return isOn;
}

void InGameSettingPanel::SetSoundButtons() {
    _music.Show(SoundManager::Instance().IsBGMOn());
    _effects.Show(SoundManager::Instance().IsSFXOn());
}

void InGameSettingPanel::OnBGMBtnClicked() { SoundManager::Instance().TurnBGMOn(_music.Flip()); }
void InGameSettingPanel::OnEffectBtnClicked() { SoundManager::Instance().TurnSfxOn(_effects.Flip()); }

// Giving up

void InGameSettingPanel::OnEndBtnClicked() {
    if (std::exchange(_popupOpened, true)) return;
    PopupManager::Instance().Show<PopupInGameExit>(
        nullptr, WhileThere(*this, [this](const Parameters& answer) { OnExitPopupClosed(answer); }));
}

void InGameSettingPanel::OnExitPopupClosed(const Parameters& answer) {
    using enum PopupInGameExit::EParam;
    _popupOpened = false;
    const auto result = answer.Get<PopupInGameExit::EParam>(PopupInGameExit::RESULT_PARAM_KEY, EXIT);
    if (result == CONTINUE) ClosePanel();
    else if (result == RESTART) Quit();
}

// The board goes on moving behind the question. A stage that was lost meanwhile has its own popup waiting, and one that
// was won in the middle of its lesson is cleared now.
void InGameSettingPanel::Quit() {
    if (Attempt::IsWon()) return InGameController::Instance().MissionChecker()->TakeUpAgain();
    InGameFlowController& flow = *InGameController::Instance().Flow();
    if (flow.CurrentStatus() == EInGameFlowState::FAIL) return;
    flow.SetCurrentStatus(EInGameFlowState::FAIL);
    const auto onRecorded = SimpleLoading::ShowUntil(WhileThere(*this, [this] { RequestUsedAxItemCallOnFail(); }));
    InGameDataManager::it().OnStageFailed(EMissionResult::QUIT, onRecorded);
}

// A report that is refused again and again doesn't hold the player: the count is kept for the end of the next stage.
void InGameSettingPanel::RequestUsedAxItemCallOnFail(int triesLeft) {
    if (triesLeft == 0) return RestartGame();
    InGameMissionFinisher::RequestUsedAxItemCall(WhileThere(*this, [this, triesLeft](bool isTaken) {
        if (isTaken) return RestartGame();
        SimplePopup::Alert("E_NETWORK_ERROR",
                           WhileThere(*this, [this, triesLeft] { RequestUsedAxItemCallOnFail(triesLeft - 1); }));
    }));
}

void InGameSettingPanel::RestartGame() {
    if (EveryoneTubeManager::it().IsPlaying()) return EveryoneTubeManager::it().ProcessGameResult();
    if (GameConfig::INGAME_TESTER || ServerModel::Instance().HasHeart())
        return InGameController::Instance().MissionFinisher()->OpenStageRestartPopup({}, false);
    InGameDataManager::it().SetLastGameResult(0);
    ClosePanel();
    InGameController::Instance().Flow()->MoveToWorldMap(false, true);
}
