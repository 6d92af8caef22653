#include "data/statics/shop/Payment.h"
#include "gallery/Exhibit.h"
#include "payment/LateOrders.h"
#include "ui/popup/PopupSimple.h"
#include "ui/popup/SimplePopup.h"

// What the shops and the letter box say when something didn't go as the player meant.

namespace {

Exhibit Notice(const char* name, const char* text, const char* title) {
    return Exhibit::Popup<PopupSimple>(name, [=] { SimplePopup::Alert(text, {}, title); });
}

void TellOfLateOrders() {
    LateOrders& orders = LateOrders::Instance();
    for (const int product : {301, 204}) orders.Add(ServerStatics::Payment::GetPaymentById(product).get());
    orders.Tell();
}

const bool hasNotices = Exhibit::Add(
    ERoom::MAP, {
                    Exhibit::Popup<PopupSimple>("late_orders", TellOfLateOrders),
                    Notice("still_open", "POPUP_PAYMENT_STILL_OPEN_DESC", "POPUP_PAYMENT_STILL_OPEN_TITLE"),
                    Notice("not_completed", "POPUP_PAYMENT_FAIL_DESC", "POPUP_PAYMENT_FAIL_TITLE"),
                    Notice("offer_over", "CASH_SHOP_ERROR_TIME_OVER", "CASH_SHOP_ERROR_TIME_OVER_TITLE"),
                    Notice("jukebox_not_here", "POPUP_MSG_OFFER_NOT_HERE", ""),
                    Notice("jukebox_gone", "POPUP_MSG_OFFER_SHOP_EVENT_DONE", "EVENT_DONE"),
                    Notice("gift_expired", "INBOX_GIFT_EXPIRED", ""),
                    Notice("box_open", "POPUP_KAKAO_MSG_ALLOW_CONTENT", "POPUP_KAKAO_MSG_ALLOW_TITLE"),
                    Notice("box_stuck", "POPUP_KAKAO_MSG_DENY_CONTENT", "POPUP_KAKAO_MSG_DENY_TITLE"),
                });

}  // namespace
