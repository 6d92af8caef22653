#pragma once

#include "core/QORBehaviour.h"

// The button in the corner of a stage, with which the player leaves it.
// Not built: the pause panel
class InGameSettingPanel : public QORBehaviour {
public:
    void SetPosition() {}
    void CheckGridButtons() {}
    void SetTouchable(bool touchable) { _isTouchable = touchable; }
    bool settingBtnTouchable() const { return _isTouchable; }
    bool PanelOpened() const { return false; }
    void OpenPanel() {}
    void ClosePanel() {}
    void OnEndBtnClicked();

    void OnButtonEvent(Button&) override {
        if (_isTouchable) OnEndBtnClicked();
    }

private:
    bool _isTouchable = false;
};
