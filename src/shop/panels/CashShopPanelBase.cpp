#include "shop/panels/CashShopPanelBase.h"

#include <algorithm>

#include "account/settings/PopupPolicyAgreeBeforePayment.h"
#include "app/AppControllers.h"
#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/listeners/ObserverManager.h"
#include "core/platform/QorBuildSettings.h"
#include "data/ItemIdsData.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/shop/ItemPackage.h"
#include "data/statics/shop/Payment.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/templates/Template.h"
#include "events/EventController.h"
#include "locale/ProjectExtensions.h"
#include "payment/Checkout.h"
#include "payment/PopupPaymentSuccess.h"
#include "shop/panels/CashShopFactory.h"
#include "shop/panels/PrefabCashShopEdge.h"
#include "sound/SoundManager.h"
#include "ui/rewards/RewardEffector.h"

using ProjectExtensions::Locale;

void CashShopPanelBase::Clear() {
    for (const auto& item : std::exchange(_items, {})) _factory->PushBonusItem(*item);
    StopAllRoutines();
}

// Buying

void CashShopPanelBase::Purchase() {
    PopupPolicyAgreeBeforePayment::CheckProcess(
        [self = Ref<CashShopPanelBase>(this), product = _paymentInfo](bool isAgreed) {
            if (!isAgreed) return;
            if (const auto shop = PopupCashShopV2::Shown()) shop->SetCashInfoVisible(false);
            Checkout::Buy(*product, [self, product](bool isBought) {
                if (!isBought) return;
                PopupManager::Instance().Show<PopupPaymentSuccess>();
                ReportPurchase(*product);
                if (self && self->_paymentInfo == product) self->OnBought();
                else if (const auto shop = PopupCashShopV2::Shown()) shop->Renew();  // late orders have rearranged it
            });
        });
}

// The columns come last: they may hand this panel to another product.
void CashShopPanelBase::OnBought() {
    SetInfo(SuccessorOf(_paymentInfo));
    OnPurchaseComplete();
    AnnounceRemoval();
}

void CashShopPanelBase::ReportPurchase(const ServerStatics::Payment& bought) {
    if (bought.event_id != PopupCashShopV2::ONE_PLUS_ONE_EVENT_ID) return;
    if (const auto events = AppControllers::Instance().Get<EventController>())
        events->BoughtOnePlusOneItem(bought.market_item_id());
}

// Coins that were on special offer make way for the usual ones of their slot.
CashShopPanelBase::Product CashShopPanelBase::SuccessorOf(const Product& bought) {
    using Row = ServerStatics::Payment;
    if (bought->category != int(Row::Category::cash) || Row::CheckPaymentCount(*bought)) return bought;
    const auto available = Row::GetAvailablePayment(Row::Category::cash);
    const auto next = std::ranges::find(available, bought->order, &Row::order);
    return next == available.end() ? bought : *next;
}

int CashShopPanelBase::GetRemainPayableCount(const ServerStatics::Payment& payment) {
    const int bought = ServerStatics::Payment::GetPaymentCountSince(payment.id, payment.max_pay_count_updated);
    return std::max(0, payment.max_pay_count - bought);
}

void CashShopPanelBase::LockScrolling(bool isLocked) {
    ObserverManager::it().Dispatch(EObserverEventKey::CASH_SHOP_SCROLL_LOCK, {{"ENABLED", !isLocked}});
}

void CashShopPanelBase::AnnounceRemoval() {
    ObserverManager::it().Dispatch(EObserverEventKey::CASH_SHOP_PANEL_REMOVED,
                                   {{"TARGET", Ref<CashShopPanelBase>(this)}});
}

// The product

void CashShopPanelBase::ShowPrice(const ServerStatics::Payment& payment, Label& number, Label& currency) {
    const Checkout::Price price = Checkout::PriceOf(payment);
    number.SetText(price.number);
    currency.SetText(price.currency);
}

void CashShopPanelBase::ShowCashCount(const ServerStatics::Payment& payment, Label& label) {
    label.SetText(Text::Format("{0:N0}", payment.count + payment.count_bonus));
    const auto coin = label.transform->Find("Coin")->GetComponent<RectTransform>();
    coin->SetAnchoredPosition({-label.PreferredSize().x / 2, 0});
}

void CashShopPanelBase::ShowAppInfo(Label& label) {
    label.gameObject->SetActive(!GameConfig::IsGlobalBuildProject() && !QorBuildSettings::IsIosReveiw());
}

bool CashShopPanelBase::ShowBonus(const ServerStatics::Payment& pack, Image& badge, Label& percent, Label& remaining) {
    const bool hasBonus = pack.count_bonus > 0 && pack.bonus_percent > 0 && pack.bonus_type > 0;
    const int times = GetRemainPayableCount(pack);
    badge.gameObject->SetActive(hasBonus);
    percent.SetText(Text::Format("{0}<size=15>%</size>", pack.bonus_percent));
    percent.GetRect().SetAnchoredPosition({0, times > 0 ? 8.5f : 0});
    remaining.gameObject->SetActive(times > 0);
    remaining.SetText(Text::Format("{0}{1}{2}", times, Locale("TIME_COUNT"), Locale("TIME_LEFT")));
    return hasBonus;
}

bool CashShopPanelBase::ShowLargePack(int order, Skeleton& figure, Vector2 place) {
    const bool moves = IsLargePack(order) && LoadSpine(figure, {"UI_CASHSTORE", place});
    figure.gameObject->SetActive(moves);
    if (!moves) return false;
    const std::string pack = order == SACK_ORDER ? "B" : "C";
    Alternate(figure, {pack + "_idle1", 2}, {pack + "_idle2", 1});
    return true;
}

Ref<Sprite> CashShopPanelBase::PictureOfPack(int order) {
    return BundleAsset<Sprite>(PopupCashShopV2::ASSETBUNDLE_NAME, Text::Format("img_cash_pack_{0}", order - 1));
}

void CashShopPanelBase::CreateItems(Transform& parent,
                                    const std::vector<PrefabCashShopBonusItem::RewardEventPoint>& eventPoints) {
    std::vector<ItemIdsData> contents;
    if (const auto package = ServerStatics::ItemPackage::GetItemPackageById(_paymentInfo->item_package_id))
        contents = ItemIdsData::ParseItemIDs(package->item_ids);
    std::erase(contents, ItemIdsData());

    const auto add = [&, total = int(contents.size() + eventPoints.size())](const auto& reward) {
        const auto item = _factory->GetItem(parent);
        item->SetData(reward, int(_items.size()), total, Size() == ESize::SMALL);
        _items.push_back(item);
    };
    std::ranges::for_each(contents, add);
    std::ranges::for_each(eventPoints, add);
    parent.gameObject->SetActive(!_items.empty());
}

// Its time

void CashShopPanelBase::SetRemainEventTime(DateTime endDate, Label& label) {
    _ticker.Start(*this, Co_ShowRemainTime(endDate, &label));
}

Routine CashShopPanelBase::Co_ShowRemainTime(DateTime endDate, Ref<Label> label) {
    for (;;) {
        const TimeSpan left = endDate - ServerModel::Instance().serverTime();
        label->SetText(RemainTimeText(left));
        if (left <= TimeSpan()) co_return;
        co_await Seconds(1);
    }
}

std::string CashShopPanelBase::RemainTimeText(TimeSpan left) {
    return left > TimeSpan() ? TimeManager::GetTimeStringV2(left) : Locale("CASH_SHOP_OFFER_EVENT_END");
}

// Decoration

// The coins belong to the shop, so that they arrive whatever becomes of this panel.
void CashShopPanelBase::DisplayCoinEffect(int count) {
    const auto shop = PopupCashShopV2::Shown();
    if (!shop) return;
    shop->UpdateUserCashCount(ServerModel::Instance().user_attr->cash - count);
    const auto effector = Template::Load(RewardEffector::TEMPLATE)->Instantiate<RewardEffector>(shop->transform);
    effector->transform->SetPosition(transform->Position());
    effector->SetOrder(shop->sortingOrder() + sortOrderEffect);
    effector->onFinished = [shop] {
        if (shop) shop->UpdateCashText();
        SoundManager::Instance().PlaySFX("Shop_Coins");
    };
    const Vector3 counter = shop->GetUserCashPosition();
    effector->Play(ItemIdsData(ItemIdsData::CASH, 0, count), {counter.x, counter.y}, false);
}

void CashShopPanelBase::SetTopImage(Image& image, std::string_view colour) {
    image.sprite = colour.empty()
                       ? nullptr
                       : BundleAsset<Sprite>(PopupCashShopV2::ASSETBUNDLE_NAME, Text::Format("popup_top_{0}", colour));
    image.SetAlpha(image.sprite ? 1 : 0);
}

void CashShopPanelBase::DisplayEdge(Transform& parent) {
    if (!_edge) {
        const char* name = Size() == ESize::LARGE ? "PrefabCashShopLargeEdge" : "PrefabCashShopSmallEdge";
        const auto plan = BundleAsset<Template>(PopupCashShopV2::ASSETBUNDLE_NAME, name);
        if (!plan) return;
        _edge = plan->Instantiate<PrefabCashShopEdge>(&parent);
    }
    _edge->Display();
}

void CashShopPanelBase::HideEdge() {
    if (_edge) _edge->gameObject->SetActive(false);
}

bool CashShopPanelBase::LoadSpine(Skeleton& spine, const Motion& motion) {
    const auto data = BundleAsset<SkeletonData>(PopupCashShopV2::ASSETBUNDLE_NAME, motion.name + "_SkeletonData");
    spine.gameObject->SetActive(bool(data));
    if (!data) return false;
    spine.GetComponent<RectTransform>()->SetAnchoredPosition(motion.place);
    spine.transform->SetLocalScale({motion.scale.x, motion.scale.y, 1});
    spine.Clear();
    spine.SetSkin("default");
    spine.SetData(data);
    if (!ExtensionMethod::IsNullOrEmpty(motion.skin)) spine.SetSkin(motion.skin);
    spine.Reinitialize();
    return true;
}

void CashShopPanelBase::SetSpineData(Skeleton& spine, const Motion& motion) {
    if (!LoadSpine(spine, motion) || !spine.HasAnimation("idle1")) return;
    if (spine.HasAnimation("touch1")) Alternate(spine, {"idle1", 3}, {"touch1", 1});
    else spine.Play("idle1", true);
}

void CashShopPanelBase::Alternate(Skeleton& spine, Plays usual, Plays special, int played) {
    spine.Play((played < usual.times ? usual : special).animation, false, [=, &spine](const std::string&) {
        Alternate(spine, usual, special, (played + 1) % (usual.times + special.times));
    });
}
