#pragma once

#include <vector>

#include "stage/display/grid/UIGridButtonBase.h"

class InGameSettingPanel;

// The row of event buttons beside the gear of a stage. It makes way while the gear's column is unfolded.
class UIGridButtonParent : public QORBehaviour {
public:
    void CheckAll(InGameSettingPanel& panel);  // adds the buttons of the events that run
    void AddGridButton(EGridButtonID id);      // one that is there already starts anew
    void AddGridButton(UIGridButtonBase& button);
    bool SettingBtnTouchable() const;

    void FadeIn() { Fade(true); }
    void FadeOut() { Fade(false); }

protected:
    void OnEnable() override { Play(); }
    void OnDisable() override { Stop(); }

private:
    static constexpr double FADE_TIME = 0.2, UPDATE_INTERVAL = 1;

    void RefreshInfo(UIGridButtonBase& button);
    void ArrangeGridButtonList();
    void Play();
    void Stop() { StopAllRoutines(); }
    Routine Co_Update();
    void Fade(bool isShown);
    void SetButtonsActive(bool isActive);

    std::vector<Ref<UIGridButtonBase>> gridButtonList;
    Ref<InGameSettingPanel> settingPanel;
};
