/*
 * Fills and runs the popup of a special offer on top of OfferPopup. Opening takes the offer's row
 * from the parameters and hands its payment id to SetProduct; the steps after that read _payment.
 * Then either one picture from an address appears, or contents that are built here, with or
 * without items. Paying splits by the type of the payment: a free one is asked of the server
 * directly, and the others go the way of the base class.
 */
#include "shop/offers/PopupSpecialOffer.h"

#include "account/settings/LegalPages.h"
#include "app/PopupWebView.h"
#include "assets/UrlImage.h"
#include "core/ExtensionMethod.h"
#include "data/ItemIdsData.h"
#include "data/statics/offers/SpecialOfferHvn.h"
#include "data/statics/shop/ItemPackage.h"
#include "data/statics/shop/Payment.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "payment/BoughtGoods.h"
#include "payment/Checkout.h"
#include "payment/PaymentManager.h"
#include "server/DecideByState.h"
#include "server/Server.h"
#include "shop/offers/SpecialOfferItemInfo.h"
#include "shop/offers/SpecialOfferManager.h"
#include "shop/panels/CashShopPanelBase.h"
#include "ui/SimpleLoading.h"

using ProjectExtensions::Locale;

COMPONENT(PopupSpecialOffer);

void PopupSpecialOffer::Describe(Fields& field) {
    OfferPopup::Describe(field);
    FIELDS(field, OBJ_Default, OBJ_Type0Container, OBJ_Type1Container, OBJ_ItemContainer, OBJ_DiscountPercent, OBJ_Cdn,
           IMG_background, IMG_CdnImage, TXT_itemCountType0, TXT_itemCountType1, TXT_saleRatio, TXT_app_info);
}

// What it shows

ScheduledOffer& PopupSpecialOffer::Schedule() const { return SpecialOfferManager::it(); }

void PopupSpecialOffer::PrevOpen() {
    OfferPopup::PrevOpen();
    _offerData = GetParam<std::shared_ptr<ServerStatics::SpecialOfferHvn>>(OFFER);
    // A missing offer becomes the id 0. The lines below use _offerData unchecked, so they rely on
    // SetProduct to answer false for it.
    if (!SetProduct(_offerData ? _offerData->payment_id : 0)) return;
    TXT_title->SetText(Locale(_offerData->title));
    CashShopPanelBase::ShowAppInfo(*TXT_app_info);
    const bool hasPicture = !ExtensionMethod::IsNullOrEmpty(_offerData->special_img);
    OBJ_Cdn->SetActive(hasPicture);
    OBJ_Default->SetActive(!hasPicture);
    // The picture stands for the whole contents: SetContents, and with it the price and the badge,
    // is skipped.
    if (hasPicture) ExtensionMethod::SetUrlPicture(IMG_CdnImage, _offerData->special_img);
    else SetContents();
}

void PopupSpecialOffer::SetContents() {
    constexpr Vector2 SIZE_FOR_COINS{686, 527}, BADGE_BESIDE_COINS{-250, 57}, BADGE_BESIDE_ITEMS{-355, 57};
    const bool hasItems = _payment->item_package_id > 0;
    // With items the background keeps the size that it already has.
    if (!hasItems) IMG_background->GetRect().SetSize(SIZE_FOR_COINS);
    OBJ_Type0Container->SetActive(!hasItems);
    OBJ_Type1Container->SetActive(hasItems);
    if (hasItems) SetItems();

    OBJ_DiscountPercent->SetActive(_payment->bonus_percent > 0);
    OBJ_DiscountPercent->GetComponent<RectTransform>()->SetAnchoredPosition(hasItems ? BADGE_BESIDE_ITEMS
                                                                                     : BADGE_BESIDE_COINS);
    TXT_saleRatio->SetText(Text::Format("{0}<size=34>%</size>\n<size=25>{1}</size>", _payment->bonus_percent,
                                        Locale("CASH_SHOP_DISCOUNT")));
    // Each layout has its own label, and both are written since just one container is active. The
    // bonus is counted in: a count of 1000 and a count_bonus of 200 show as 1200, grouped by
    // thousands.
    for (const auto& label : {TXT_itemCountType0, TXT_itemCountType1})
        label->SetText(Text::Format("{0:N0}", _payment->count + _payment->count_bonus));
    ShowPrice();
    _spineCharacter->Play("idle2", true);
}

// A package that can't be read leaves the container without items. SetContents still goes on to
// the badge and the price.
void PopupSpecialOffer::SetItems() {
    const auto package = ServerStatics::ItemPackage::GetItemPackageById(_payment->item_package_id);
    if (!package) return Log::Error("item package is NULL");
    const auto items = ItemIdsData::ParseItemIDs(package->item_ids);
    if (items.empty() || items.front().IsNull()) return Log::Error("Parsed ItemIdsData is NULL || Count == 0");
    for (int index = 0; index < int(items.size()); ++index)
        Template::Load(SpecialOfferItemInfo::SPECIAL_OFFER_ITEM_PATH)
            ->Instantiate<SpecialOfferItemInfo>(OBJ_ItemContainer->transform)
            ->Init(index, int(items.size()), items[index]);
}

// Buying it

void PopupSpecialOffer::OpenWithdrawalPage() const {
    PopupWebView::OpenPopup(LegalPages::Addresses().service_policy, false, {});
}

void PopupSpecialOffer::Pay(std::function<void(bool isBought)> onDone) {
    if (_payment->type == ServerStatics::Payment::FREE_EVENT) PurchaseFreeItem(std::move(onDone));
    else OfferPopup::Pay(std::move(onDone));
}

// Success is read from the payment count and not from the reply alone. BoughtGoods or Checkout
// hears of the result before onDone does.
void PopupSpecialOffer::PurchaseFreeItem(std::function<void(bool isTaken)> onDone) {
    const auto onAnswered = SimpleLoading::ShowUntil([payment = _payment, onDone = std::move(onDone)](bool isTaken) {
        if (isTaken) BoughtGoods::NoteDelivery(*payment);
        else Checkout::PurchaseFailed(PaymentManager::NO_ERROR_CODE);
        onDone(isTaken);
    });
    using ServerStatics::Payment;
    Server& server = Server::Instance();
    // The count is taken before the request goes out, so an earlier purchase can't pass for this
    // one: from 2 it has to reach 3.
    const auto isCounted = [id = _payment->id, before = Payment::GetPaymentCount(_payment->id)] {
        return Payment::GetPaymentCount(id) > before;
    };
    const std::vector state = {server.payment_payment_stat({}, true), server.userAttr({}, true), server.item({}, true)};
    server.wpayment_freeOffer(DecideByState(state, isCounted, onAnswered), _payment->id, false);
}

// Dereferences _offerData, so PrevOpen must have found an offer before.
void PopupSpecialOffer::NoteBought() {
    SpecialOfferManager::SavePurchaseInfoLocalData(*_offerData);
    OfferPopup::NoteBought();
}
