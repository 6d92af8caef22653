/*
 * Closes itself after a press of whichever button, once QorPopup has handled it.
 */
#include "events/prizes/PopupDeliveryComplete.h"

#include "engine/objects/ComponentClasses.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupDeliveryComplete, "Event");

void PopupDeliveryComplete::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    Close();
}
