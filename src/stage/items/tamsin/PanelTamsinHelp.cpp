#include "stage/items/tamsin/PanelTamsinHelp.h"

#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/TamsinSupportChecker.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/popups/PrefabIngameObject.h"
#include "ui/popup/PopupManager.h"
#include "world/talk/PopupTalkBox.h"

COMPONENT(PanelTamsinHelp);

void PanelTamsinHelp::Describe(Fields& field) { FIELDS(field, BTN_info, TXT_time); }

void PanelTamsinHelp::Setup() { timer.Start(*this, Co_RemainTime()); }

Routine PanelTamsinHelp::Co_RemainTime() {
    while (ServerModel::Instance().TamsinSupportChecker->IsPlaying()) {
        TXT_time->SetText(
            TimeManager::GetRemainTimeString(ServerModel::Instance().TamsinSupportChecker->GetLeftTime()));
        co_await Seconds(1);
    }
    while (PopupManager::Instance().GetPopup<PopupTalkBox>()) co_await NextFrame();
    SetState(AnimationState::Hide, true);
}

void PanelTamsinHelp::OnButtonEvent(Button& button) {
    if (&button == BTN_info.Get()) OnClickSupportTamsin();
    else PanelBase::OnButtonEvent(button);
}

void PanelTamsinHelp::OnClickSupportTamsin() {
    if (PopupManager::Instance().GetPopup<PopupTalkBox>()) return;
    _hiddenPanels.clear();
    for (const Ref<PanelBase>& panel : ParentPopup->PanelList())
        if (panel && !panel->IsTamsins()) _hiddenPanels.push_back(panel);
    for (const Ref<PanelBase>& panel : _hiddenPanels) panel->SetState(AnimationState::Hide);

    const auto begin = [self = Ref(this)](PopupTalkBox& talkBox) {
        if (self) self->BeginTalk(talkBox);
        else talkBox.Exit();
    };
    if (const auto popup = Cast<PopupInGameStart>(ParentPopup)) popup->Introduce({}, begin, [] {});
}

void PanelTamsinHelp::BeginTalk(PopupTalkBox& talkBox) {
    bShowingTamsinEvent = false;
    if (const auto page = Cast<PopupInGameStart>(ParentPopup)) page->ShowGoals(false);  // the presents stand there
    _presents.Start(*this, PrefabIngameObject::Co_LineUp(&talkBox, [this] { return bShowingTamsinEvent; }));
    talkBox.Say("NPC_TAMSIN", "LEVEL_UP_TUTORIAL_READY_3", "Char_Tamsin_Wow@sfx_ui");
    talkBox.OnEndDialogue.Add(*this, &PanelTamsinHelp::OnTalkEnd);
}

void PanelTamsinHelp::OnTalkEnd() {
    bShowingTamsinEvent = true;
    for (const Ref<PanelBase>& panel : _hiddenPanels)
        if (panel) panel->SetState(AnimationState::Show);
}
