#include "shop/panels/PrefabCashShopSmallPanel.h"

#include "data/ItemIdsData.h"
#include "data/PermanentEventExtension.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/shop/Payment.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/Time.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "shop/DailyCoins.h"
#include "shop/TargetedOfferManager.h"
#include "ui/SimpleLoading.h"

using ProjectExtensions::Locale;

COMPONENT(PrefabCashShopSmallPanel);

void PrefabCashShopSmallPanel::Describe(Fields& field) {
    FIELDS(field, OBJ_more, OBJ_cashPack, OBJ_cashPackEventTime, OBJ_itemPack, OBJ_items, OBJ_ads, OBJ_freeCash,
           OBJ_freeCashEdge, IMG_cashPackTop, IMG_cashPackIcon, IMG_cashPackBonus, BTN_more, BTN_buyCashPack,
           BTN_buyItemPack, BTN_watchAds, BTN_GetFreeCash, TXT_cashPackCount, TXT_bonus_percent, TXT_remainCount,
           TXT_cashPackEventRemainTime, TXT_cashPackPrice, TXT_cashPackPriceSymbol, TXT_itemPackCashCount,
           TXT_itemPackPrice, TXT_itemPackPriceSymbol, _openPanelAnimator, _cashPackSpine, _adsSpine, _freeCashSpine);
}

void PrefabCashShopSmallPanel::SetData(EPanelType panelType, Product payment, CashShopFactory& factory) {
    PanelType = panelType;
    _factory = &factory;
    SetInfo(payment);
    ShowView(panelType);
}

void PrefabCashShopSmallPanel::Clear() {
    CashShopPanelBase::Clear();
    _openPanelAnimator->Rebind();
    _isTouchable = true;
}

void PrefabCashShopSmallPanel::OnPurchaseComplete() {
    if (PanelType == EPanelType::CASH_PACK) ShowCashPack();
}

// The views

void PrefabCashShopSmallPanel::ShowView(EPanelType type) {
    const auto show = [&](GameObject& view, bool isShown, void (PrefabCashShopSmallPanel::*fill)()) {
        view.SetActive(isShown);
        if (isShown) (this->*fill)();
    };
    show(*OBJ_itemPack, type == EPanelType::ITEM_PACK, &PrefabCashShopSmallPanel::ShowItemPack);
    // Free coins may have stood in a slot that has no product.
    show(*OBJ_cashPack, type == EPanelType::CASH_PACK && _paymentInfo, &PrefabCashShopSmallPanel::ShowCashPack);
    show(*OBJ_freeCash, type == EPanelType::FREE_CASH, &PrefabCashShopSmallPanel::ShowFreeCash);
    show(*OBJ_ads, type == EPanelType::ADS, &PrefabCashShopSmallPanel::ShowAds);
    OBJ_more->SetActive(type == EPanelType::MORE);
}

void PrefabCashShopSmallPanel::ShowItemPack() {
    ShowPrice(*_paymentInfo, *TXT_itemPackPrice, *TXT_itemPackPriceSymbol);
    ShowCashCount(*_paymentInfo, *TXT_itemPackCashCount);
    CreateItems(*OBJ_items->transform, {});
}

void PrefabCashShopSmallPanel::ShowCashPack() {
    ShowPrice(*_paymentInfo, *TXT_cashPackPrice, *TXT_cashPackPriceSymbol);
    ShowCashCount(*_paymentInfo, *TXT_cashPackCount);
    ShowBonus();
    ShowPackPicture();
}

// An event may end by the player's own clock, while the ticker counts on the server's.
void PrefabCashShopSmallPanel::ShowBonus() {
    const bool hasBonus =
        CashShopPanelBase::ShowBonus(*_paymentInfo, *IMG_cashPackBonus, *TXT_bonus_percent, *TXT_remainCount);
    OBJ_cashPackEventTime->SetActive(hasBonus);
    if (!hasBonus) return;
    const auto runs =
        PermanentEventExtension::GetEnableListBySubEventId(Statics::Instance().permanent_event, _paymentInfo->event_id);
    const DateTime end = runs.empty() ? DateTime() : ServerModel::Instance().serverTime() + runs.front()->GetLeftTime();
    SetRemainEventTime(end, *TXT_cashPackEventRemainTime);
}

void PrefabCashShopSmallPanel::ShowPackPicture() {
    const int order = _paymentInfo->order;
    SetTopImage(*IMG_cashPackTop, IsLargePack(order) ? "babypink" : "white");
    const auto picture = ShowLargePack(order, *_cashPackSpine, {0, -45}) ? nullptr : PictureOfPack(order);
    IMG_cashPackIcon->gameObject->SetActive(bool(picture));
    if (!picture) return;
    IMG_cashPackIcon->sprite = picture;
    IMG_cashPackIcon->GetRect().SetPivot(picture->pivot);
    IMG_cashPackIcon->GetRect().SetAnchoredPosition({0, 3});
    IMG_cashPackIcon->SetNativeSize();
}

void PrefabCashShopSmallPanel::ShowFreeCash() {
    SetSpineData(*_freeCashSpine, {"UI_STORE_FREECASH", {0, -35}});
    DisplayEdge(*OBJ_freeCashEdge->transform);
}

void PrefabCashShopSmallPanel::ShowAds() {
    SetSpineData(*_adsSpine, {"UI_STORE_FREECASH_AD", {0, -35}});
    ADsWrapper::Instance().EnqueueLog_Quorbix(ADsWrapper::AdsType::CashShopFreeCash, ADsWrapper::QuorbixLogType::Show);
}

// What the player does

void PrefabCashShopSmallPanel::OnButtonEvent(Button& button) {
    CashShopPanelBase::OnButtonEvent(button);
    if (Time::scene < _newFaceUntil) return;
    if (&button == BTN_buyCashPack.Get() || &button == BTN_buyItemPack.Get()) return Purchase();
    if (&button == BTN_GetFreeCash.Get()) return GetFreeCash();
    if (&button == BTN_watchAds.Get() && PanelType == EPanelType::ADS)
        return ADsWrapper::Instance().TryViewAdvertiseWithAgePolicy(ADsWrapper::AdsType::CashShopFreeCash, {});
    if (&button != BTN_more.Get()) return;
    PopupCashShopV2::Shown()->ChangeExtendedPopup();
    Server::Instance().logs_stats({}, "cash_shop", Json::Object().Set("ext", "1"), false);
}

void PrefabCashShopSmallPanel::GetFreeCash() {
    if (!std::exchange(_isTouchable, false)) return;
    LockScrolling(true);
    const auto onAnswered = [self = Ref<PrefabCashShopSmallPanel>(this)](bool isSuccess) {
        TargetedOfferManager& offers = TargetedOfferManager::Instance();
        LockScrolling(false);
        if (self) self->_isTouchable = true;
        if (!isSuccess) return ServerFailure::AlertOfRefusal();

        offers.UpdateNewSign();
        if (!self || self->PanelType != EPanelType::FREE_CASH) return;
        const auto coins = DailyCoins::Unseen();
        self->DisplayCoinEffect(ItemIdsData(coins.items).item_count);
        coins.receipt();
        self->ChangePanelTo(offers.AdsFreeCashPossible() ? EPanelType::ADS : EPanelType::CASH_PACK);
    };
    DailyCoins::Take(SimpleLoading::ShowUntil(onAnswered, 2));
}

void PrefabCashShopSmallPanel::ChangePanelTo(EPanelType inNextType) {
    if (gameObject->IsActive()) StartRoutine(Co_ChangePanel(inNextType));
    else LockScrolling(false);
}

// The card turns over, and shows its other face from the moment when it is seen edge-on.
Routine PrefabCashShopSmallPanel::Co_ChangePanel(EPanelType next) {
    constexpr double UNTIL_EDGE_ON = 0.4, UNTIL_TURNED = 0.5, AFTERGLOW = 0.7;  // seconds
    constexpr double WITHOUT_TAPS = 1;
    _isTouchable = false;
    PanelType = next;
    LockScrolling(true);
    _openPanelAnimator->Play("PrefabCashShopSmallPanel_Open");
    co_await Seconds(UNTIL_EDGE_ON);
    ShowView(next);
    _newFaceUntil = Time::scene + WITHOUT_TAPS;
    co_await Seconds(UNTIL_TURNED);
    LockScrolling(false);
    co_await Seconds(AFTERGLOW);
    _isTouchable = true;
}
