#include "stage/popups/PopupInGameLoseFerrow.h"

#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupManager.h"

COMPONENT(PopupInGameLoseFerrow);

void PopupInGameLoseFerrow::Ask(std::function<void()> onGivenUp) {
    PopupManager::Instance().Show<PopupInGameLoseFerrow>(nullptr, [onGivenUp](const Parameters& answer) {
        if (answer.Get<bool>(EParam::TOUCHED_BUTTON, true)) onGivenUp();
    });
}

void PopupInGameLoseFerrow::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_ok, BTN_cancel, TXT_title, TXT_content, TXT_ok, TXT_cancel);
}

void PopupInGameLoseFerrow::PrevOpen() {
    QorPopup::PrevOpen();
    TXT_title->SetText(ProjectExtensions::Locale("POPUP_INGAME_LOSE_FERROW_TITLE"));
    TXT_content->SetText(ProjectExtensions::Locale("POPUP_INGAME_LOSE_FERROW_CONTENTS"));
    TXT_ok->SetText(ProjectExtensions::Locale("POPUP_INGAME_LOSE_FERROW_OK"));
    TXT_cancel->SetText(ProjectExtensions::Locale("POPUP_INGAME_LOSE_FERROW_CANCEL"));
}

void PopupInGameLoseFerrow::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_ok == &button || BTN_cancel == &button) SetParam(EParam::TOUCHED_BUTTON, BTN_ok == &button);
    Exit();
}
