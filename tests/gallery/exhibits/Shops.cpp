/*
 * Puts the shop popups on show on the map. An entry either names just its popup type or brings a
 * function that opens it with the parameters, the button or the offer it needs. The two entries
 * for the cash shop share one opener, and the label "unfolded" tells the second from the first.
 */
#include "data/statics/offers/SpecialOfferHvn.h"
#include "gallery/Exhibit.h"
#include "payment/PopupPaymentSuccess.h"
#include "shop/PopupCashShopV2.h"
#include "shop/PopupHeartShop.h"
#include "shop/PopupPassiveItemShop.h"
#include "shop/grid/PopupCashShop.h"
#include "shop/offers/PopupSpecialOffer.h"
#include "tools/PopupPretendStore.h"
#include "tools/PretendStore.h"

namespace {

void OpenCashShop() { PopupCashShopV2::OpenPopup(true, {}, {}, nullptr); }

void UnfoldCashShop() {
    OpenCashShop();
    // The popup has to be up before it can be extended, as the call goes to the instance that
    // Shown() returns. If the wait fails, that call is skipped.
    if (Visitor::AwaitPopup(typeid(PopupCashShopV2))) PopupCashShopV2::Shown()->ChangeExtendedPopup();
}

void OfferBooster() { Visitor::Show<PopupPassiveItemShop>({{PopupPassiveItemShop::EParam::ITEM_ID, 3002}}); }

void PretendToSell() {
    using enum PopupPretendStore::EParam;
    Visitor::Show<PopupPretendStore>(
        {{TITLE, "Baker's Bundle"}, {PRICE, "$4.99"}, {OUTCOME, PretendStore::EOutcome::CANCEL}});
}

void ShowSpecialOffer() {
    // The offer is made here and not looked up in the statics; fields other than these two keep
    // what the constructor gave them.
    const auto offer = std::make_shared<ServerStatics::SpecialOfferHvn>();
    offer->payment_id = 504;
    offer->title = "SPECIAL_OFFER_HOUSE";
    Visitor::Show<PopupSpecialOffer>({{PopupSpecialOffer::OFFER, offer}});
}

const bool hasShops = Exhibit::Add(ERoom::MAP, {
                                                   Exhibit::Popup<PopupCashShopV2>(OpenCashShop),
                                                   Exhibit::Popup<PopupCashShopV2>("unfolded", UnfoldCashShop),
                                                   Exhibit::Popup<PopupCashShop>(),
                                                   Exhibit::Popup<PopupHeartShop>([] { Visitor::Press("Lives"); }),
                                                   Exhibit::Popup<PopupPassiveItemShop>(OfferBooster),
                                                   Exhibit::Popup<PopupPretendStore>(PretendToSell),
                                                   Exhibit::Popup<PopupPaymentSuccess>(),
                                                   Exhibit::Popup<PopupSpecialOffer>(ShowSpecialOffer),
                                               });

}  // namespace
