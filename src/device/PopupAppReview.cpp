/*
 * Turns the player's answer into calls of AppReview and closes the popup.
 */
#include "device/PopupAppReview.h"

#include "device/AppReview.h"
#include "engine/interface/Button.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(PopupAppReview);

void PopupAppReview::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_yes);
}

// A button other than BTN_yes counts as "later", so new buttons need their own case.
void PopupAppReview::OnButtonEvent(Button& button) { BTN_yes == &button ? OnYes() : OnLater(); }

void PopupAppReview::OnYes() {
    AppReview::OpenMarket();
    AppReview::SendToServerWithEnd(WhileThere(*this, [this](bool) { Exit(); }));
}
