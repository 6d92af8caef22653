#include "world/missions/PopupNotEnoughNormalJuice.h"

#include "engine/interface/Button.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "sound/SoundManager.h"
#include "stage/popups/PopupInGameStart.h"
#include "world/hud/MessageWorldMapUI.h"

COMPONENT(PopupNotEnoughNormalJuice);

void PopupNotEnoughNormalJuice::PostOpen() {
    QorPopup::PostOpen();
    SoundManager::Instance().PlaySFX("UI_More_Star");
}

void PopupNotEnoughNormalJuice::OnButtonEvent(Button& button) {
    if (BTN_close == &button) return Close();
    if (BTN_confirm != &button || PopupInGameStart::IsPreProcessing) return;
    MessageBroker::Publish(MessageWorldMapUI::MessageStartPuzzle{});
    StartRoutine(Co_CloseBelowTheNext());
}

// The stage's popup opens over this one, so that the map doesn't light up between them.
Routine PopupNotEnoughNormalJuice::Co_CloseBelowTheNext() {
    co_await Until([] { return !PopupInGameStart::IsPreProcessing; });
    Close();
}

void PopupNotEnoughNormalJuice::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_confirm);
}
