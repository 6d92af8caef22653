#include "events/prizes/PopupDeliveryComplete.h"

#include "engine/objects/ComponentClasses.h"

[[maybe_unused]] static const bool isPopupDeliveryCompleteKnown =
    ComponentClasses::Add<PopupDeliveryComplete>("PopupDeliveryComplete");

void PopupDeliveryComplete::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    Close();
}
