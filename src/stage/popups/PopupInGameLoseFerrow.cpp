#include "stage/popups/PopupInGameLoseFerrow.h"

#include "engine/interface/Button.h"
#include "engine/objects/ComponentClasses.h"
#include "ui/popup/FinalButton.h"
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

void PopupInGameLoseFerrow::PrevOpen() {
    QorPopup::PrevOpen();
    FinalButton::Declare(*BTN_ok, [this] { Answer(true); });
}

void PopupInGameLoseFerrow::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_cancel == &button) Answer(false);
}

void PopupInGameLoseFerrow::Answer(bool letsHimGo) {
    SetParam(EParam::TOUCHED_BUTTON, letsHimGo);
    Exit();
}
