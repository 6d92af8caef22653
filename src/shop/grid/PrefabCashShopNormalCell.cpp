#include "shop/grid/PrefabCashShopNormalCell.h"

#include "account/settings/PopupPolicyAgreeBeforePayment.h"
#include "data/statics/shop/Payment.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "payment/Checkout.h"
#include "payment/PopupPaymentSuccess.h"
#include "shop/panels/CashShopPanelBase.h"

COMPONENT(PrefabCashShopNormalCell);

void PrefabCashShopNormalCell::SetInfo(std::shared_ptr<ServerStatics::Payment> payment) {
    _paymentInfo = std::move(payment);
    CashShopPanelBase::ShowPrice(*_paymentInfo, *TXT_price, *TXT_currencySymbol);
    CashShopPanelBase::ShowCashCount(*_paymentInfo, *TXT_cash);
    CashShopPanelBase::ShowBonus(*_paymentInfo, *IMG_bonus, *TXT_bonus_percent, *TXT_remainCount);
    SetImages(_paymentInfo->order);
}

// The template's heap of coins stands in while the shop's bundle isn't there.
void PrefabCashShopNormalCell::SetImages(int order) {
    using Panel = CashShopPanelBase;
    IMG_cellBg->sprite = _bgImages[Panel::IsLargePack(order) ? order - Panel::SACK_ORDER + 1 : 0];
    const bool moves = Panel::ShowLargePack(order, *_itemSpine, {});
    IMG_cashIcon->gameObject->SetActive(!moves);
    const auto coins = moves ? nullptr : Panel::PictureOfPack(order);
    if (!coins) return;
    IMG_cashIcon->sprite = coins;
    IMG_cashIcon->SetNativeSize();
}

void PrefabCashShopNormalCell::OnButtonEvent(Button& button) {
    QORBehaviour::OnButtonEvent(button);
    if (BTN_buy != &button) return;
    PopupPolicyAgreeBeforePayment::CheckProcess(*this, [this] { Purchase(); });
}

void PrefabCashShopNormalCell::Purchase() {
    Checkout::Buy(*_paymentInfo, [self = Ref(this), product = _paymentInfo](bool isBought) {
        if (!isBought) return;
        PopupManager::Instance().Show<PopupPaymentSuccess>();
        CashShopPanelBase::ReportPurchase(*product);
        if (self) self->SetInfo(CashShopPanelBase::SuccessorOf(product));
    });
}

void PrefabCashShopNormalCell::Describe(Fields& field) {
    FIELDS(field, IMG_cellBg, IMG_cashIcon, IMG_bonus, BTN_buy, TXT_bonus_percent, TXT_remainCount, TXT_cash, TXT_price,
           TXT_currencySymbol, _itemSpine, _bgImages);
}
