#include "world/missions/PopupNotEnoughNormalJuice.h"

#include "engine/interface/Button.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "sound/SoundManager.h"
#include "ui/popup/PopupManager.h"
#include "world/hud/MessageWorldMapUI.h"

COMPONENT(PopupNotEnoughNormalJuice);

void PopupNotEnoughNormalJuice::PostOpen() {
    QorPopup::PostOpen();
    SoundManager::Instance().PlaySFX("UI_More_Star");
}

void PopupNotEnoughNormalJuice::OnButtonEvent(Button& button) {
    if (BTN_close == &button) return Close();
    if (BTN_confirm != &button) return;
    AddClosedCallback([](const Parameters&) { MessageBroker::Publish(MessageWorldMapUI::MessageStartPuzzle{}); });
    PopupManager::Instance().CloseAll();
}

void PopupNotEnoughNormalJuice::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_confirm);
}
