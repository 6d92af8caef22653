#include "shop/panels/PrefabCashShopLargePanel.h"

#include <algorithm>
#include <array>

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "core/listeners/ObserverManager.h"
#include "data/ItemIdsData.h"
#include "data/model/ServerModel.h"
#include "data/model/records/shop/CashshopTargetedOffer.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/offers/TargetedOffer.h"
#include "data/statics/shop/Payment.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/EventHelper.h"
#include "locale/ProjectExtensions.h"
#include "server/ServerFailure.h"
#include "shop/OpeningCoins.h"
#include "shop/TargetedOfferManager.h"
#include "sound/SoundManager.h"
#include "ui/popup/SimplePopup.h"

using ProjectExtensions::Locale;

COMPONENT(PrefabCashShopLargePanel);

void PrefabCashShopLargePanel::Describe(Fields& field) {
    FIELDS(field, OBJ_default, OBJ_eventTimeDefaultPanel, OBJ_items, OBJ_openBonusPanel, OBJ_edge, IMG_topImage,
           IMG_discount, IMG_newIcon, BTN_Buy, BTN_openBonus, TXT_title, TXT_remainTimeDefaultPanel, TXT_cashCount,
           TXT_ItemPrice, TXT_ItemPriceSymbol, TXT_discountPercent, TXT_remainTimeBonusPanel, _bonusPanelAnimator,
           _defaultSpine, _openBonusSpine, _fingerSpine);
}

static std::vector<PrefabCashShopBonusItem::RewardEventPoint> EventPointsOf(const std::string& rewardInfo) {
    std::vector<PrefabCashShopBonusItem::RewardEventPoint> points;
    for (const Json entry : Json::Parse(rewardInfo)["event_point"].Items()) {
        const auto number = [&](const char* key) { return entry.Has(key) ? entry[key].AsInt() : -1; };
        points.push_back({number("event_id"), number("cnt")});
    }
    return points;
}

// What it shows

void PrefabCashShopLargePanel::SetTargetedOfferData(const ServerDatas::CashshopTargetedOffer& offer,
                                                    CashShopFactory& factory) {
    PanelType = EPanelType::TARGETED;
    _factory = &factory;
    _offer = offer.Offer;
    _endDate = offer.EndDate;
    SetInfo(ServerStatics::Payment::GetPaymentById(_offer->GetPaymentId()));
    if (ExtensionMethod::BoolValue(offer.is_received)) ShowDefaultView();
    else ShowOpenBonusView();
    DisplayEdge(*OBJ_edge->transform);
}

void PrefabCashShopLargePanel::SetCustomOfferData(Product payment, int index, CashShopFactory& factory) {
    PanelType = EPanelType::CUSTOM;
    _factory = &factory;
    _offer = nullptr;
    SetInfo(payment);
    OBJ_default->SetActive(true);
    OBJ_openBonusPanel->SetActive(false);
    OBJ_eventTimeDefaultPanel->SetActive(false);
    IMG_newIcon->gameObject->SetActive(false);
    IMG_discount->gameObject->SetActive(false);
    HideEdge();

    TXT_title->SetText(Locale(Text::Format("CASH_SHOP_CUSTOM_OFFER_TITLE_{0}", index)));
    ShowContents("");
    SetTopImage(*IMG_topImage, index == 0 ? "orange" : "skyblue");
    SetSpineData(*_defaultSpine, index == 0 ? Motion{"custom_offer", {0, -65}, {1, 1}, "skin1"}
                                            : Motion{"custom_offer", {0, -75}, {1.2f, 1.2f}, "skin2"});
}

void PrefabCashShopLargePanel::SetInfo(Product payment) {
    _paymentInfo = payment;
    ShowPrice(*_paymentInfo, *TXT_ItemPrice, *TXT_ItemPriceSymbol);
    ShowCashCount(*_paymentInfo, *TXT_cashCount);
    TXT_cashCount->gameObject->SetActive(payment->count + payment->count_bonus != 0);
}

void PrefabCashShopLargePanel::ShowContents(const std::string& rewardInfo) {
    CreateItems(*OBJ_items->transform, EventPointsOf(rewardInfo));
    TXT_cashCount->GetRect().SetAnchoredPosition(_items.empty() ? CASH_ALONE : CASH_ABOVE_ITEMS);
}

void PrefabCashShopLargePanel::ShowDefaultView() {
    OBJ_default->SetActive(true);
    OBJ_openBonusPanel->SetActive(false);
    OBJ_eventTimeDefaultPanel->SetActive(true);
    IMG_newIcon->gameObject->SetActive(false);
    SetPopupData(_offer->popup_data);
    ShowContents(_offer->reward_info);
    IMG_discount->gameObject->SetActive(_offer->discount_percent >= 0);
    TXT_discountPercent->SetText(Text::Format("{0}%", _offer->discount_percent));
    SetRemainEventTime(_endDate, *TXT_remainTimeDefaultPanel);
}

void PrefabCashShopLargePanel::SetPopupData(const std::string& popupData) {
    const Json look = Json::Parse(popupData), motion = look["motion"];
    TXT_title->SetText(Locale(look.Has("title") ? look["title"].View() : "TARGETED_OFFER_TITLE"));
    SetTopImage(*IMG_topImage, look["bg"].View());
    if (!motion) return SetSpineData(*_defaultSpine, {"UI_TARGETED_OFFER_beginer", {0, -65}});

    // A name that is a text key gives each language a figure of its own.
    std::string name = motion.Has("name") ? motion["name"].AsText() : "UI_TARGETED_OFFER_DOWNTOWN";
    if (ProjectExtensions::HasLocale(name)) name = Locale(name);
    const auto scale = [&](const char* key) { return motion.Has(key) ? motion[key].AsFloat() : 1; };
    SetSpineData(*_defaultSpine, {name,
                                  {motion["x"].AsFloat(), motion["y"].AsFloat()},
                                  {scale("scaleX"), scale("scaleY")},
                                  motion["skin"].AsText()});
}

// A player holds at most one offer of each group, so those that lie side by side are wrapped differently.
void PrefabCashShopLargePanel::ShowOpenBonusView() {
    static constexpr std::array WRAPPINGS{"purple", "teal", "rose", "blue", "honey"};
    const std::string wrapping = WRAPPINGS[size_t(std::max(0, _offer->group - 1)) % WRAPPINGS.size()];
    if (const auto card = BundleAsset<Sprite>(PopupCashShopV2::ASSETBUNDLE_NAME, "shop_wrapping_" + wrapping))
        OBJ_openBonusPanel->GetComponent<Image>()->sprite = card;
    OBJ_openBonusPanel->SetActive(true);
    OBJ_default->SetActive(false);
    IMG_newIcon->gameObject->SetActive(true);
    SetRemainEventTime(_endDate, *TXT_remainTimeBonusPanel);
    SetSpineData(*_openBonusSpine, {"UI_TARGETED_OFFER_sandclock", {0, -120}, {1, 1}, wrapping});
    _fingerSpine->gameObject->SetActive(true);
    _fingerSpine->Play("click2", true);
}

void PrefabCashShopLargePanel::Clear() {
    CashShopPanelBase::Clear();
    _bonusPanelAnimator->Rebind();
    _isOpeningTargetedOffer = false;
}

// What the player does

void PrefabCashShopLargePanel::OnButtonEvent(Button& button) {
    CashShopPanelBase::OnButtonEvent(button);
    if (PanelType == EPanelType::TARGETED && _endDate <= ServerModel::Instance().serverTime()) {
        const auto leave = WhileThere(*this, [this] { AnnounceRemoval(); });
        return SimplePopup::Alert("CASH_SHOP_ERROR_TIME_OVER", leave, "CASH_SHOP_ERROR_TIME_OVER_TITLE");
    }
    if (&button == BTN_Buy.Get()) Purchase();
    if (&button == BTN_openBonus.Get()) OpenTargetedOffer();
}

void PrefabCashShopLargePanel::OpenTargetedOffer() {
    if (std::exchange(_isOpeningTargetedOffer, true)) return;
    LockScrolling(true);
    const auto onAnswered = [self = Ref<PrefabCashShopLargePanel>(this), offer = _offer](bool isSuccess) {
        if (isSuccess) ObserverManager::it().Dispatch(EObserverEventKey::CASH_SHOP_UPDATE_ITEMS);
        else ServerFailure::AlertOfRefusal();
        TargetedOfferManager::Instance().UpdateNewSign();

        // The panel may have been cleared for something else meanwhile.
        const bool isWaiting = self && self->_offer == offer && std::exchange(self->_isOpeningTargetedOffer, false);
        if (isSuccess && isWaiting && self->gameObject->IsActive()) self->StartRoutine(self->Co_Open());
        else LockScrolling(false);
    };
    OpeningCoins::Open(_offer, onAnswered);
}

// The wrapping bursts open above the offer.
Routine PrefabCashShopLargePanel::Co_Open() {
    _isOpeningTargetedOffer = true;
    if (const auto coins = OpeningCoins::Unseen()) {
        DisplayCoinEffect(ItemIdsData(coins.items).item_count);
        coins.receipt();
    }
    ShowDefaultView();
    OBJ_openBonusPanel->SetActive(true);
    _fingerSpine->gameObject->SetActive(false);
    _bonusPanelAnimator->Play("PrefabCashShopLargePanel_Open");
    SoundManager::Instance().PlaySFX("Shop_Unwrap");
    co_await Seconds(OPENING_SECONDS);

    OBJ_openBonusPanel->SetActive(false);
    _bonusPanelAnimator->Rebind();
    _isOpeningTargetedOffer = false;
    LockScrolling(false);
}

static void CreditEventPoints(PrefabCashShopBonusItem::RewardEventPoint points) {
    EventHelper::EventBase* season = EventHelper::GetEventBaseByEventId(points.EventId);
    const auto runs = PermanentEventExtension::GetEnableList(Statics::Instance().permanent_event, points.EventId);
    if (season && points.Count > 0 && !runs.empty())
        season->CreditPoints(runs.front()->subevent_id, "targeted_offer", points.Count);
}

void PrefabCashShopLargePanel::OnPurchaseComplete() {
    if (_offer) std::ranges::for_each(EventPointsOf(_offer->reward_info), CreditEventPoints);
}
