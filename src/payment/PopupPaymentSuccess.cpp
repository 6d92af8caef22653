/*
 * Shows an animated popup after a purchase, holding the animation still until the popup is open.
 */
#include "payment/PopupPaymentSuccess.h"

#include "engine/interface/Button.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "payment/BoughtGoods.h"

COMPONENT(PopupPaymentSuccess);

void PopupPaymentSuccess::PrevOpen() {
    QorPopup::PrevOpen();
    // At time scale 0 "idle1" is loaded but stands still; PostOpen sets it to 1.
    m_spine->timeScale = 0;
    m_spine->Clear();
    m_spine->Play("idle1", true);

    if (HasParam(BUY_HEART)) RaiseCounters({ECounter::Heart, ECounter::Cash}, ABOVE_EFFECTS);
}

void PopupPaymentSuccess::PostOpen() {
    QorPopup::PostOpen();
    m_spine->timeScale = 1;
    // With BUY_HEART the raised counters show the gain instead.
    if (!HasParam(BUY_HEART)) BoughtGoods::See();
}

void PopupPaymentSuccess::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    Close();
}

void PopupPaymentSuccess::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_confirm, m_spine);
}
