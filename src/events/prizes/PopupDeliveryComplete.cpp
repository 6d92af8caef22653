#include "events/prizes/PopupDeliveryComplete.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PopupDeliveryComplete);

void PopupDeliveryComplete::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    Close();
}
