#include "shop/grid/PrefabCashShopNormalCell.h"

#include "account/settings/PopupPolicyAgreeBeforePayment.h"
#include "assets/loaders/BundleAsset.h"
#include "data/statics/shop/Payment.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "payment/Checkout.h"
#include "payment/PopupPaymentSuccess.h"
#include "shop/panels/CashShopPanelBase.h"

COMPONENT(PrefabCashShopNormalCell);

void PrefabCashShopNormalCell::SetInfo(std::shared_ptr<ServerStatics::Payment> payment) {
    _paymentInfo = std::move(payment);
    CashShopPanelBase::ShowPrice(*_paymentInfo, *TXT_price, *TXT_currencySymbol);
    CashShopPanelBase::ShowCashCount(*_paymentInfo, *TXT_cash);
    SetBadge();
    SetImages(_paymentInfo->order);
}

void PrefabCashShopNormalCell::SetBadge() {
    using ProjectExtensions::Locale;
    const ServerStatics::Payment& pack = *_paymentInfo;
    IMG_bonus->gameObject->SetActive(pack.count_bonus > 0 && pack.bonus_percent > 0 && pack.bonus_type > 0);

    const int remaining = CashShopPanelBase::GetRemainPayableCount(pack);
    TXT_bonus_percent->SetText(Text::Format("{0}<size=15>%</size>", pack.bonus_percent));
    TXT_bonus_percent->GetRect().SetAnchoredPosition({0, remaining > 0 ? 8.5f : 0});
    TXT_remainCount->gameObject->SetActive(remaining > 0);
    TXT_remainCount->SetText(Text::Format("{0}{1}{2}", remaining, Locale("TIME_COUNT"), Locale("TIME_LEFT")));
}

// The template's heap of coins stands in while the shop's bundle isn't there.
void PrefabCashShopNormalCell::SetImages(int order) {
    const bool isLarge = order == SACK_ORDER || order == CHEST_ORDER;
    IMG_cellBg->sprite = _bgImages[isLarge ? order - SACK_ORDER + 1 : 0];

    const bool moves = isLarge && CashShopPanelBase::LoadSpine(*_itemSpine, {"UI_CASHSTORE"});
    _itemSpine->gameObject->SetActive(moves);
    IMG_cashIcon->gameObject->SetActive(!moves);
    if (moves) {
        const std::string ware = order == SACK_ORDER ? "B" : "C";
        return CashShopPanelBase::Alternate(*_itemSpine, {ware + "_idle1", 2}, {ware + "_idle2", 1});
    }
    const auto coins =
        BundleAsset<Sprite>(PopupCashShopV2::ASSETBUNDLE_NAME, Text::Format("img_cash_pack_{0}", order - 1));
    if (!coins) return;
    IMG_cashIcon->sprite = coins;
    IMG_cashIcon->SetNativeSize();
}

void PrefabCashShopNormalCell::OnButtonEvent(Button& button) {
    QORBehaviour::OnButtonEvent(button);
    if (BTN_buy != &button) return;
    PopupPolicyAgreeBeforePayment::CheckProcess([self = Ref(this)](bool isAgreed) {
        if (self && isAgreed) self->Purchase();
    });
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
