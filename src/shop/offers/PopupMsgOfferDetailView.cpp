#include "shop/offers/PopupMsgOfferDetailView.h"

#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupMsgOfferDetailView, "Event/MsgSpecialOffer", PopupAttribute::NO_BARS);

void PopupMsgOfferDetailView::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, TXT_detail, TXT_confirm);
}

void PopupMsgOfferDetailView::PrevOpen() {
    QorPopup::PrevOpen();
    TXT_detail->SetText(ProjectExtensions::Locale("POPUP_MSG_OFFER_DETAIL_CONTENT"));
    TXT_confirm->SetText(ProjectExtensions::Locale("BT_OK"));
}

void PopupMsgOfferDetailView::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    Close();
}
