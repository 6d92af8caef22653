/*
 * Registers one PopupSimple exhibit for each message, told apart by name because they all share
 * that type. Notice serves the messages that need no more than a text and a title. Late orders and
 * signing out have openers of their own, as the first needs orders to tell of and the second is a
 * question and not an alert.
 */
#include "data/statics/shop/Payment.h"
#include "gallery/Exhibit.h"
#include "payment/LateOrders.h"
#include "ui/popup/PopupSimple.h"
#include "ui/popup/SimplePopup.h"

// What is said when something didn't go as the player meant, in the shops, the letter box and with accounts.

namespace {

// The opener runs long after this function has returned, so it captures the pointers by value. The
// text they point to must outlive it, which string literals do; don't pass the c_str() of a
// temporary string.
Exhibit Notice(const char* name, const char* text, const char* title) {
    return Exhibit::Popup<PopupSimple>(name, [=] { SimplePopup::Alert(text, {}, title); });
}

void TellOfLateOrders() {
    LateOrders& orders = LateOrders::Instance();
    // Both orders are added before the single Tell, so that one message has more than one product
    // to speak of.
    for (const int product : {301, 204}) orders.Add(ServerStatics::Payment::GetPaymentById(product).get());
    orders.Tell();
}

// The callback does nothing, so agreeing to this question signs nobody out and the walk can go on.
void AskToSignOut() {
    SimplePopup::Confirm({.text = "SUCCESS_LOGOUT_KAKAO_RESTART_GAME", .title = "CONFIRM_LOGOUT_TITLE"}, [] {});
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
                    Notice("account_has_game", "ACCOUNT_LINKED", "POPUP_TITLE_COMMON_NOTICE"),
                    Notice("both_have_games", "ACCOUNT_LINKED_BESIDE_ANOTHER", "POPUP_TITLE_COMMON_NOTICE"),
                    Notice("add_facebook", "POPUP_FACEBOOK_LOGIN_FAIL_PLEASE_DISCONNECT", ""),
                    Notice("signed_out", "SIGNED_OUT", ""),
                    Exhibit::Popup<PopupSimple>("sign_out", AskToSignOut),
                });

}  // namespace
