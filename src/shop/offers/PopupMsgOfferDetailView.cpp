/*
 * Closes the popup on a press of whichever button, after the base class has handled it.
 */
#include "shop/offers/PopupMsgOfferDetailView.h"

#include "engine/objects/ComponentClasses.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupMsgOfferDetailView, "Event/MsgSpecialOffer", PopupAttribute::NO_BARS);

void PopupMsgOfferDetailView::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    Close();
}
