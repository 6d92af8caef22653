#include "payment/PopupPaymentSuccess.h"

#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"

COMPONENT(PopupPaymentSuccess);

void PopupPaymentSuccess::PrevOpen() {
    QorPopup::PrevOpen();
    TXT_confirm->SetText(ProjectExtensions::Locale("BT_CONFIRM"));
    TXT_title->SetText(ProjectExtensions::Locale("POPUP_PAYMENT_SUCCESS_TITLE"));
    TXT_content->SetText(ProjectExtensions::Locale("POPUP_PAYMENT_SUCCESS_DESC"));
    m_spine->timeScale = 0;
    m_spine->Clear();
    m_spine->Play("idle1", true);

    if (HasParam(BUY_HEART)) RaiseCounters({ECounter::Heart, ECounter::Cash}, ABOVE_EFFECTS);
}

void PopupPaymentSuccess::PostOpen() {
    QorPopup::PostOpen();
    m_spine->timeScale = 1;
}

void PopupPaymentSuccess::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    Close();
}

void PopupPaymentSuccess::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_confirm, TXT_title, TXT_content, TXT_confirm, m_spine);
}
