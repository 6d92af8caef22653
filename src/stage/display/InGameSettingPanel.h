#pragma once

#include "core/QORBehaviour.h"
#include "engine/ComponentClasses.h"

// The panel behind the button in the corner of a stage: sounds, restart, leave.
class InGameSettingPanel : public QORBehaviour {
public:
    void SetPosition() {}
    void CheckGridButtons() {}
    void SetTouchable(bool /*touchable*/) {}
    bool settingBtnTouchable() const { return false; }
    bool PanelOpened() const { return false; }
    void OpenPanel() {}
    void ClosePanel() {}
    void OnEndBtnClicked() {}               // asks whether to leave the stage
};

inline const bool knowsInGameSettingPanel = ComponentClasses::Add<InGameSettingPanel>("InGameSettingPanel");
