#include "shop/offers/OfferPopup.h"

#include <algorithm>

#include "account/settings/LegalPages.h"
#include "account/settings/PopupPolicyAgreeBeforePayment.h"
#include "data/statics/shop/Payment.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "payment/Checkout.h"
#include "payment/LateOrders.h"
#include "payment/PaymentManager.h"
#include "payment/PopupPaymentSuccess.h"
#include "shop/offers/ScheduledOffer.h"
#include "shop/panels/CashShopPanelBase.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "world/WorldMapManager.h"
#include "world/hud/banners/UIBanner.h"

void OfferPopup::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_confirm, BTN_close, BTN_withdrawal_right, TXT_title, TXT_newPrice, TXT_currencyMarkNewPrice,
           _spineCharacter);
}

void OfferPopup::PrevOpen() {
    QorPopup::PrevOpen();
    _endTime = Schedule().EndTime();
    PaymentManager::Instance().CheckUnfinishedPaymentWithGettingProductInfo({}, true);
    MessageBroker::Subscribe<MessageLateOrders>(*this, [this](const MessageLateOrders& late) {
        if (!_payment || std::ranges::count(late.payments, _payment->id) == 0) return;
        NoteBought();
        Close();
    });
}

bool OfferPopup::SetProduct(int paymentId) {
    _payment = ServerStatics::Payment::GetPaymentById(paymentId);
    if (_payment) return true;
    Log::Error("Payment id is invalid");
    Exit();
    return false;
}

void OfferPopup::ShowPrice() { CashShopPanelBase::ShowPrice(*_payment, *TXT_newPrice, *TXT_currencyMarkNewPrice); }

void OfferPopup::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) return Exit();
    if (BTN_withdrawal_right == &button) return OpenWithdrawalPage();
    if (IsOver()) return TellThatItIsOver();
    PopupPolicyAgreeBeforePayment::CheckProcess(*this, [this] { IsOver() ? TellThatItIsOver() : Purchase(); });
}

bool OfferPopup::IsOver() const { return _endTime != RoundTime() && _endTime < Schedule().ServerTimeLocalOrGmt(); }

void OfferPopup::TellThatItIsOver() {
    SimplePopup::Alert("CASH_SHOP_ERROR_TIME_OVER", WhileThere(*this, [this] { Close(); }),
                       "CASH_SHOP_ERROR_TIME_OVER_TITLE");
}

void OfferPopup::OpenWithdrawalPage() const { LegalPages::OpenWithdrawalRight(); }

void OfferPopup::Purchase() {
    if (!std::exchange(_buttonTouchable, false)) return;
    Pay(WhileThere(*this, [this](bool isBought) {
        _buttonTouchable = true;
        if (isBought) OnBought();
    }));
}

void OfferPopup::Pay(std::function<void(bool isBought)> onDone) { Checkout::Buy(*_payment, std::move(onDone)); }

void OfferPopup::NoteBought() {
    if (const auto map = WorldMapManager::Instance(); map && map->uiBanner()) map->uiBanner()->RemoveBanner(Banner());
}

void OfferPopup::OnBought() {
    NoteBought();
    const std::function<void()> hide = WhileThere(*this, [this] { Bg()->SetActive(false); });  // it only has to leave
    PopupManager::Instance().Show<PopupPaymentSuccess>({{ON_OPENED, hide}},
                                                       WhileThere(*this, [this](const Parameters&) { Close(); }));
}
