#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "engine/motion/Ease.h"

class Parameters;
class RectTransform;
class UIGridButtonParent;

// The gear in the corner of a stage. It unfolds a column of buttons: music, sound effects, and the way out.
class InGameSettingPanel : public QORBehaviour {
public:
    void SetPosition();
    void CheckGridButtons();
    void SetTouchable(bool touchable);  // false folds it too
    bool settingBtnTouchable() const { return _settingBtnTouchable; }

    void OpenPanel();
    void ClosePanel();
    bool PanelOpened() const { return _panelOpened; }

    void OnSettingBtnClicked();
    void OnBGMBtnClicked();
    void OnEffectBtnClicked();
    void OnEndBtnClicked();  // asks the player, and gives the stage up if they want to

    void Update() override;  // the gear rests while a hammer is armed
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    using OnButtonSlided = std::function<void()>;

    // One button in its two looks, of which one is shown.
    struct SoundSwitch {
        Ref<Button> on, off;
        Ref<Button> target;

        void Show(bool isOn);
        bool Flip();  // true when it is on now
    };

    static constexpr float MIN_IMAGE_SIZE = 54, MAX_IMAGE_SIZE = 70, DIFF_BIG_SMALL = 20;
    static constexpr float FOLD_IMAGE_INITIAL_POS = -25, FOLD_IMAGE_HALF_HEIGHT = 12;
    static constexpr float START_X_POS = -53, PANEL_Y_POS = -50;     // of the gear, from the corner
    static constexpr float START_Y_POS = -65, BUTTON_INTERVAL = 65;  // of the column, from the gear
    static constexpr double FOLD_TIME = 0.3, FIRST_SLIDE_TIME = 0.26, SLIDE_TIME_STEP = 0.01;
    static constexpr float GEAR_TURN = 720;  // degrees
    static constexpr int AX_REPORT_TRIES = 3;

    void SetSoundButtons();
    void ClearTween();
    void MoveParts(bool unfolds);
    static void SlideButton(const Ref<Button>& button, float y, EEase ease, double seconds, OnButtonSlided onSlided);

    void OnExitPopupClosed(const Parameters& answer);
    void Quit();
    void RequestUsedAxItemCallOnFail(int triesLeft = AX_REPORT_TRIES);
    void RestartGame();

    Ref<RectTransform> _bgImage;
    Ref<Button> _btnSetting, _btnEnd, _btnFold;
    SoundSwitch _music, _effects;
    Ref<Transform> _settingImage, _settingShadowImage;
    Ref<UIGridButtonParent> gridButtonParent;
    bool _panelOpened = false, _popupOpened = false, _settingBtnTouchable = false;
};
