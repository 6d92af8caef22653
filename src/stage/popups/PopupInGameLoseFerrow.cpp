#include "stage/popups/PopupInGameLoseFerrow.h"

#include "engine/interface/Button.h"
#include "engine/objects/ComponentClasses.h"
#include "ui/popup/PopupManager.h"

COMPONENT(PopupInGameLoseFerrow);

void PopupInGameLoseFerrow::Ask(std::function<void()> onGivenUp) {
    PopupManager::Instance().Show<PopupInGameLoseFerrow>(nullptr, [onGivenUp](const Parameters& answer) {
        if (answer.Get<bool>(EParam::TOUCHED_BUTTON)) onGivenUp();
    });
}

void PopupInGameLoseFerrow::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_ok, BTN_cancel);
}

void PopupInGameLoseFerrow::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_ok == &button || BTN_cancel == &button) SetParam(EParam::TOUCHED_BUTTON, BTN_ok == &button);
    Exit();
}
