/*
 * Shows one step of the offer and carries out its purchase, as a gift through SeasonOffer or for
 * money through Checkout. Init has to succeed first, because the other methods read _staticData
 * unchecked. Both ways end in OnPurchaseEnded; a success goes on to OnPurchased, where orders that
 * went through late arrive too. An attempt sends PURCHASE_TRY and then PURCHASE_FAIL or
 * PURCHASE_SUCCESS, on which the popup sets its lock. After a success the cover is taken away and
 * PURCHASE_MOTION_COMPLETE follows.
 */
#include "shop/offers/PopupSeasonOfferCell.h"

#include <algorithm>

#include "account/settings/PopupPolicyAgreeBeforePayment.h"
#include "assets/loaders/BundleAsset.h"
#include "core/listeners/ObserverManager.h"
#include "core/routines/WaitForSignal.h"
#include "data/ItemIdsData.h"
#include "data/statics/Statics.h"
#include "data/statics/offers/SeasonOffer.h"
#include "data/statics/shop/ItemPackage.h"
#include "data/statics/shop/Payment.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/rewards/PopupAngelReward.h"
#include "locale/ProjectExtensions.h"
#include "payment/Checkout.h"
#include "payment/PopupPaymentSuccess.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "shop/offers/PopupSeasonOffer.h"
#include "shop/offers/PopupSeasonOfferCellItem.h"
#include "shop/offers/SeasonOffer.h"
#include "shop/panels/CashShopPanelBase.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupManager.h"

COMPONENT(PopupSeasonOfferCell);

using EventHelper::SeasonOffer;
using ProjectExtensions::Locale;
using EMsgType = PopupSeasonOffer::EMsgType;

void PopupSeasonOfferCell::Describe(Fields& field) {
    FIELDS(field, IMG_origin, IMG_cover_translucence, IMG_cover_items, BTN_purchase, TXT_cashCount, TXT_ItemPrice,
           TXT_ItemPriceSymbol, TXT_GetFree, OBJ_free, OBJ_cashPlate, RT_items, _fingerSpine);
}

// What it shows

bool PopupSeasonOfferCell::Init(int inSeasonOfferId) {
    _staticData = Statics::Instance().season_offer.Get(inSeasonOfferId);
    if (!_staticData) {
        Log::Error(Text::Format("PopupSeasonOfferCell::Init() - staticOfferId value is wrong {0}", inSeasonOfferId));
        return false;
    }
    const int payment = _staticData->GetPaymentId();
    // A negative payment id marks a gift: -1 is free, while 0 or more is looked up as a payment.
    _isFree = payment < 0;
    _purchased = SeasonOffer::It().IsPurchasedItem(inSeasonOfferId);
    // The lookup is skipped for a gift, so _paymentInfo stays null. A paid step whose payment is
    // unknown is only logged: the cell still appears, but without contents, and Purchase does
    // nothing.
    if (!_isFree && !(_paymentInfo = ServerStatics::Payment::GetPaymentById(payment)))
        Log::Error(Text::Format("{0} - payment is NOT exist", payment));
    SetPanelImages();
    // Needs _isFree and _paymentInfo from above. For a step the player has, the contents are
    // hidden and not even created, since nothing shows them again.
    SetContentsVisible(!_purchased);
    if (!_purchased) SetContents();
    return true;
}

void PopupSeasonOfferCell::SetPanelImages() {
    const SeasonOffer& offer = SeasonOffer::It();
    IMG_origin->sprite = offer.GetPopupDataSprite(Text::Format("panel_img_{0}", _staticData->offer_id));
    // Has to come before the loop below: GetSizeDelta reads the size of this picture, and the
    // cover, the button and the popup's layout all follow it.
    IMG_origin->SetNativeSize();
    IMG_cover_items->sprite = offer.GetPopupDataSprite("blind_img");
    IMG_cover_items->SetNativeSize();
    IMG_cover_translucence->sprite = offer.GetPopupDataSprite("blind_bg");
    for (const auto& rect : {&IMG_cover_translucence->GetRect(), BTN_purchase->GetComponent<RectTransform>().Get()})
        rect->SetSize(GetSizeDelta());
    _seasonalEventReward = offer.GetPopupDataSprite("seasonal_item_img");
}

Vector2 PopupSeasonOfferCell::GetSizeDelta() const { return IMG_origin->GetRect().SizeDelta(); }

// Uncovers the picture of the step when given false. What belongs to a price and what belongs to a
// gift exclude each other, so both also depend on _isFree.
void PopupSeasonOfferCell::SetContentsVisible(bool inVisible) {
    IMG_cover_translucence->gameObject->SetActive(inVisible);
    IMG_cover_items->gameObject->SetActive(inVisible);
    RT_items->gameObject->SetActive(inVisible);
    // A payment may bring a package only. With count and count_bonus both 0 the coins and their
    // plate stay hidden, as they do without a payment.
    const bool bringsCoins = _paymentInfo && _paymentInfo->count + _paymentInfo->count_bonus;
    TXT_cashCount->gameObject->SetActive(inVisible && bringsCoins);
    if (OBJ_cashPlate) OBJ_cashPlate->SetActive(inVisible && bringsCoins);
    for (const auto& price : {TXT_ItemPrice, TXT_ItemPriceSymbol}) price->gameObject->SetActive(inVisible && !_isFree);
    TXT_GetFree->gameObject->SetActive(inVisible && _isFree);
    // Unlike the rest this doesn't depend on inVisible, so a gift keeps its colour after it has
    // been taken.
    if (OBJ_free) OBJ_free->SetActive(_isFree);
    _fingerSpine->gameObject->SetActive(inVisible && _isFree);
}

// A gift lists its items in its own row, a paid step in the package of its payment. Without a
// package only the price and the coins are shown.
void PopupSeasonOfferCell::SetContents() {
    if (_isFree) {
        _fingerSpine->Play("click2", true);
        return CreateItems(_staticData->item_ids);
    }
    if (!_paymentInfo) return;
    SetPrice();
    if (const auto package = ServerStatics::ItemPackage::GetItemPackageById(_paymentInfo->item_package_id))
        CreateItems(package->item_ids);
}

void PopupSeasonOfferCell::SetPrice() {
    // This value in the data means that the count stays where the bundle has it; any other place
    // is applied.
    constexpr Vector2 AS_DESIGNED{-1, -1};
    CashShopPanelBase::ShowCashCount(*_paymentInfo, *TXT_cashCount);
    const Vector2 place = SeasonOffer::It().GetPopupDataUIPosition("cash_count");
    if (place != AS_DESIGNED) TXT_cashCount->GetRect().SetAnchoredPosition(place);
    CashShopPanelBase::ShowPrice(*_paymentInfo, *TXT_ItemPrice, *TXT_ItemPriceSymbol);
}

// A gift also brings points of the season. With a purchase they could be lost, when it goes through late.
void PopupSeasonOfferCell::CreateItems(const std::string& itemIds) {
    std::vector<ItemIdsData> items = ItemIdsData::ParseItemIDs(itemIds);
    std::erase(items, ItemIdsData());
    ItemIdsData multiplier;
    // The multiplier is taken out of the list because it gets a place of its own below the others.
    // If there are several, the last one is shown.
    for (const ItemIdsData& item : items)
        if (item.IsInfinitySeasonalDecoItem()) multiplier = item;
    std::erase_if(items, [](const ItemIdsData& item) { return item.IsInfinitySeasonalDecoItem(); });
    // The points take one more place in the row, the multiplier none: two items and 50 points make
    // a count of 3.
    const int points = _isFree ? _staticData->seasonal_item : 0, count = int(items.size()) + (points > 0);

    const auto plan = BundleAsset<Template>(SeasonOffer::FACTS.bundle, "PopupSeasonOfferCellItem");
    if (!plan) return Log::Error("The season's offer has no PopupSeasonOfferCellItem in its bundle");
    const auto add = [&] { return plan->Instantiate<PopupSeasonOfferCellItem>(RT_items->transform); };
    for (int index = 0; index < int(items.size()); ++index) add()->SetData(items[index], index, count);
    // The items hold the places from 0, so the points come last: with two items they get index 2
    // of 3.
    if (points > 0) add()->SetData({_staticData->related_event_type, points}, _seasonalEventReward, count - 1, count);
    if (!multiplier.IsNull()) add()->SetInfinitySeasonalItemData(multiplier, _seasonalEventReward, count);
    constexpr float LOWERED = -20;
    // Without a multiplier below them the rewards sit 20 lower.
    RT_items->SetAnchoredPosition({0, multiplier.IsNull() ? LOWERED : 0});
}

// Taking and buying it

static bool IsOnSale(bool isGift) {
    // The popup may have closed by now, hence the check for null. During the tutorial IsTouchable
    // agrees for the gift alone.
    const auto popup = PopupManager::Instance().GetPopup<PopupSeasonOffer>();
    return popup && popup->IsTouchable(isGift) && SeasonOffer::It().IsActive();
}

// A gift needs no consent and goes straight to Purchase, which does its own checks. For a paid
// step they are made here too, so that nobody is asked to agree to something that can't be bought.
void PopupSeasonOfferCell::OnButtonEvent(Button&) {
    if (_isFree) return Purchase();
    if (_purchased || !IsOnSale(_isFree)) return;
    PopupPolicyAgreeBeforePayment::CheckProcess(*this, [this] { Purchase(); });
}

// PopupSeasonOffer::ReceiveEvent reads these parameters by name and type. It uses
// related_event_type as the world of the final reward, so the keys must change in both places.
static void Tell(EMsgType type, const ServerStatics::SeasonOffer& step) {
    ObserverManager::it().Dispatch(
        EObserverEventKey::PURCHASE_SEASON_OFFER,
        {{"type", type}, {"offer_id", step.offer_id}, {"related_event_type", step.related_event_type}});
}

void PopupSeasonOfferCell::Purchase() {
    // Checked again, because the round may have ended or the popup closed while the player was
    // reading the policy.
    if (_purchased || !IsOnSale(_isFree)) return;
    // Opens the step instead of charging for it a second time.
    if (SeasonOffer::It().IsPurchasedItem(_staticData->id)) return OnPurchased();  // an order has gone through late
    // Has to come before PURCHASE_TRY: that locks the popup, and without a payment no answer would
    // follow to unlock it.
    if (!_isFree && !_paymentInfo) return;
    Tell(EMsgType::PURCHASE_TRY, *_staticData);
    if (!_isFree) return PurchaseItem();
    // The answer may come after the cell is gone, so it is held by a Ref that is checked before
    // use.
    SeasonOffer::It().TakeGift(*_staticData, [self = Ref(this)](bool isTaken) {
        if (self) self->OnPurchaseEnded(isTaken);
    });
}

void PopupSeasonOfferCell::PurchaseItem() {
    Server::Instance().logs_stats({}, "season_offer", Json::Object().Set("purchase", Text::From(_paymentInfo->id)),
                                  false);
    const auto end = WhileThere(*this, [this](bool isBought) { OnPurchaseEnded(isBought); });
    Checkout::Buy(*_paymentInfo, [end](bool isBought) {
        if (!isBought) return end(false);
        // The step opens only when the success popup has closed, so its motion isn't hidden behind
        // it. Until then the offer stays locked.
        PopupManager::Instance().Show<PopupPaymentSuccess>(nullptr, [end](const Parameters&) { end(true); });
    });
}

void PopupSeasonOfferCell::OnPurchaseEnded(bool isBought) {
    if (isBought) OnPurchased();
    else Tell(EMsgType::PURCHASE_FAIL, *_staticData);
}

// Runs at each change of the goods while the popup is unlocked; _purchased keeps an open step from
// opening again.
void PopupSeasonOfferCell::OpenIfBought() {
    if (!_purchased && SeasonOffer::It().IsPurchasedItem(_staticData->id)) OnPurchased();
}

void PopupSeasonOfferCell::OnPurchased() {
    _purchased = true;
    // SeasonOffer learns of it before the popup does, because the popup answers PURCHASE_SUCCESS
    // by asking SeasonOffer whether all steps are bought.
    SeasonOffer::It().OnPurchased(_staticData->offer_id);
    Tell(EMsgType::PURCHASE_SUCCESS, *_staticData);
    StartRoutine(Co_DisplayOpenPanel());
}

// For a gift the reward popup comes first and the cell opens once it has closed. The contents
// vanish after 0.4 s, under the effect, and the remaining 1.1 s bring the total to the 1.5 s that
// the effect lasts, so PURCHASE_MOTION_COMPLETE arrives as it ends.
Routine PopupSeasonOfferCell::Co_DisplayOpenPanel() {
    constexpr double UNTIL_OPEN = 0.4, UNTIL_DONE = 1.1;
    if (_isFree) co_await Co_DisplayFreeItemRewardPopup();
    if (const auto popup = PopupManager::Instance().GetPopup<PopupSeasonOffer>())
        popup->DisplayOpenFx(transform->Position(), GetSizeDelta());
    co_await Seconds(UNTIL_OPEN);
    SetContentsVisible(false);
    co_await Seconds(UNTIL_DONE);
    Tell(EMsgType::PURCHASE_MOTION_COMPLETE, *_staticData);
}

Routine PopupSeasonOfferCell::Co_DisplayFreeItemRewardPopup() {
    using enum PopupAngelReward::EParam;
    // Gathers the same rewards as CreateItems, the points last, but leaves a multiplier among the
    // items. With none at all it returns before waiting for any popup.
    std::vector<PopupAngelReward::DirectSpriteParamInfo> gifts;
    for (const ItemIdsData& item : ItemIdsData::ParseItemIDs(_staticData->item_ids))
        if (!item.IsNull()) gifts.push_back({item.GetSpriteImage(true), item.GetCountName()});
    if (_staticData->seasonal_item > 0) gifts.push_back({_seasonalEventReward, Text::From(_staticData->seasonal_item)});
    if (gifts.empty()) co_return;
    co_await Until([] { return !PopupManager::Instance().GetPopup<PopupAngelReward>(); });  // it would be refused
    WaitForSignal closed;
    PopupAngelReward::Show(
        closed, true,
        {Parameters{{S_SKELETON_NAME, SeasonOffer::It().FinalRewardInfo().popup_skeleton},
                    {S_REWARD_SPRITE_DIRECT, gifts},
                    {ON_OPENED, UnseenRewards::Part(SeasonOffer::GIFT, _staticData->item_ids).receipt}}});
    co_await closed.Wait();
}
