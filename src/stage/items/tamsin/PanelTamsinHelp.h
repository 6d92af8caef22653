#pragma once

#include <vector>

#include "core/routines/CoroutineStarter.h"
#include "ui/popup/PanelBase.h"

class Label;
class PopupTalkBox;

// Tells, beside the button that starts a stage, for how long Tamsin will help. Asked, she shows what she throws.
class PanelTamsinHelp : public PanelBase {
public:
    void Setup();

    bool IsTamsins() const override { return true; }
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    Routine Co_RemainTime();
    void OnClickSupportTamsin();
    void BeginTalk(PopupTalkBox& talkBox);
    void OnTalkEnd();

    Ref<Button> BTN_info;
    Ref<Label> TXT_time;
    CoroutineStarter timer, _presents;
    bool bShowingTamsinEvent = false;  // she has said her line
    std::vector<Ref<PanelBase>> _hiddenPanels;
};
