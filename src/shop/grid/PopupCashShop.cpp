#include "shop/grid/PopupCashShop.h"

#include <algorithm>

#include "account/settings/LegalPages.h"
#include "account/settings/PopupPolicyAgreeBeforePayment.h"
#include "app/AppControllers.h"
#include "app/PopupWebView.h"
#include "assets/loaders/BundleAsset.h"
#include "core/GameConfig.h"
#include "core/platform/QORCommon.h"
#include "data/PermanentEventExtension.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/shop/CashShopPremiumPack.h"
#include "data/statics/shop/ItemPackage.h"
#include "data/statics/shop/Payment.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/templates/Template.h"
#include "events/EventController.h"
#include "locale/ProjectExtensions.h"
#include "payment/Checkout.h"
#include "payment/LateOrders.h"
#include "payment/PaymentManager.h"
#include "payment/PopupPaymentSuccess.h"
#include "shop/CashInfo.h"
#include "shop/grid/CashShopPremiumItem.h"
#include "shop/grid/PrefabCashShopNormalCell.h"
#include "shop/panels/CashShopPanelBase.h"
#include "sound/SoundManager.h"
#include "world/hud/TopCoinUI.h"

using ProjectExtensions::Locale;
using ServerStatics::Payment;

COMPONENT(PopupCashShop);

// Opening and closing

void PopupCashShop::PrevOpen() {
    CashShopPopup::PrevOpen();
    PaymentManager::Instance().CheckUnfinishedPaymentWithGettingProductInfo({}, true);
    MessageBroker::Subscribe<MessageLateOrders>(*this, [this](const auto&) { SetNormalItemPanel(); });
    InitData();
}

void PopupCashShop::InitData() {
    _coinCount = ServerModel::Instance().user_attr->cash;
    TXT_cash->SetText(Text::Format("{0:N0}", _coinCount));
    SetNormalItemPanel();
    SetPremiumPanel();
    SetEventData();
    TXT_cash->GetRect().SetAnchoredPosition({SetCashInfoByCountry() ? 10.0f : 20.0f, 2});

    CashShopPanelBase::ShowAppInfo(*TXT_app_info);
}

void PopupCashShop::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) {
        Exit();
    } else if (BTN_premiumBuy == &button) {
        PopupPolicyAgreeBeforePayment::CheckProcess(*this, [this] { PurchasePremiumPack(); });
    } else if (BTN_withdrawal_right == &button) {
        SetCashInfoVisible(false);
        PopupWebView::OpenPopup(LegalPages::Addresses().service_policy, false, {});
    } else {
        SetCashInfoVisible(BTN_cashInfo == &button && !BTN_cashInfoBalloon->gameObject->IsActiveSelf());
    }
}

void PopupCashShop::Exit() {
    if (IsClosed()) return;
    if (const auto back = GetParam<std::function<void()>>(EParam::C_FROM_POPUP)) back();
    QorPopup::Exit();
}

void PopupCashShop::PrevClose() {
    if (!Payment::IsPaymentBonusEventPlaying(Payment::Category::cash, PopupCashShopV2::BONUS_EVENT_ID) &&
        !Payment::IsPaymentBonusEventPlaying(Payment::Category::cash, PopupCashShopV2::ONE_PLUS_ONE_EVENT_ID))
        MessageBroker::Publish(TopCoinUI::MessageEventBanner{.bShow = false, .eventStart = "end"});
    QorPopup::PrevClose();
}

// The grid

void PopupCashShop::SetNormalItemPanel() {
    constexpr int COLUMNS = 3;
    constexpr Vector2 FIRST_CELL{-97, 115}, CELL_STEP{243, -240};
    const Payment::List packs = Payment::GetAvailablePayment(Payment::Category::cash);
    const int count = std::min(int(packs.size()), ITEM_MAX_COUNT);
    for (int index = int(_prefabNormals.size()); index < count; ++index) {
        const auto cell = Template::Load(PrefabCashShopNormalCell::TEMPLATE)
                              ->Instantiate<PrefabCashShopNormalCell>(OBJ_items->transform);
        cell->GetComponent<RectTransform>()->SetAnchoredPosition(
            {FIRST_CELL.x + CELL_STEP.x * float(index % COLUMNS), FIRST_CELL.y + CELL_STEP.y * float(index / COLUMNS)});
        _prefabNormals.push_back(cell);
    }
    for (int index = 0; index < int(_prefabNormals.size()); ++index)
        _prefabNormals[index]->gameObject->SetActive(index < count);

    _currentEventId = 0;
    int largestBonus = 0;
    for (int index = 0; index < count; ++index) {
        const Payment& pack = *packs[index];
        _prefabNormals[index]->SetInfo(packs[index]);
        if (pack.event_id <= 0 || pack.bonus_percent <= largestBonus) continue;
        largestBonus = pack.bonus_percent;
        _currentEventId = pack.event_id;
    }
}

// "" when the event has no dates.
static std::string PeriodOfCashBonus(int eventId) {
    if (GameConfig::IsGlobalBuildProject()) {
        const auto runs =
            PermanentEventExtension::GetEnableListBySubEventId(Statics::Instance().permanent_event, eventId);
        if (runs.empty() || runs[0]->start_date == RoundTime() || runs[0]->end_date == RoundTime()) return "";
        return runs[0]->start_date.ToText("MM/dd/yyyy") + " ~ " + runs[0]->end_date.ToText("MM/dd/yyyy");
    }
    const auto events = AppControllers::Instance().Get<EventController>();
    const auto campaigns = events ? events->GetEventsByConditionType(eventId) : EventController::Campaigns();
    if (campaigns.empty()) return "";
    const auto start = DateTime::Parse(campaigns[0]->start), end = DateTime::Parse(campaigns[0]->end);
    return start && end ? QORCommon::ToShortPeriodString(*start, *end, '~') : "";
}

void PopupCashShop::SetEventData() {
    const std::string period = _currentEventId > 0 ? PeriodOfCashBonus(_currentEventId) : "";
    IMG_eventTime->gameObject->SetActive(!period.empty());
    TXT_eventTime->SetText(Text::Format("{0}: {1}", Locale("POPUP_CASH_SHOP_EVENT_TIME"), period));
}

// The premium pack

// Null outside its event, and when the event has no art of its own.
static std::shared_ptr<ServerStatics::CashShopPremiumPack> SpecialLookOfPremiumPack(const char* bundle) {
    const Statics& statics = Statics::Instance();
    const auto runs = PermanentEventExtension::GetEnableListForUI(statics.permanent_event,
                                                                  PermanentEventExtension::CASH_SHOP_PREMIUM_PACK);
    if (runs.empty() || !AssetbundleUrlExtension::Get(statics.assetbundle_url, bundle)) return nullptr;
    return statics.cash_shop_premium_pack.Get(runs[0]->subevent_id);
}

void PopupCashShop::SetPremiumPanel() {
    SetDefaultPremiumPackImages();
    if (const auto look = SpecialLookOfPremiumPack(SPECIAL_PACK_BUNDLE)) SetSpecialPremiumPackImages(*look);

    const Payment::List packs = Payment::GetAvailablePayment(Payment::Category::cash_shop_premium_package);
    const auto package =
        packs.empty() ? nullptr : ServerStatics::ItemPackage::GetItemPackageById(packs[0]->item_package_id);
    for (const auto& part : {TXT_premiumCashCount->gameObject, BTN_premiumBuy->gameObject})
        part->SetActive(bool(package));
    OBJ_premiumItemContainer->SetActive(bool(package));
    if (!package) return;

    _premiumPayment = packs[0];
    CashShopPanelBase::ShowCashCount(*_premiumPayment, *TXT_premiumCashCount);
    CashShopPanelBase::ShowPrice(*_premiumPayment, *TXT_premiumItemPrice, *TXT_premiumItemPriceSymbol);
    std::vector<ItemIdsData> rewards = ItemIdsData::ParseItemIDs(package->item_ids);
    std::erase(rewards, ItemIdsData());
    for (int index = 0; index < int(rewards.size()); ++index)
        Template::Load(CashShopPremiumItem::TEMPLATE)
            ->Instantiate<CashShopPremiumItem>(OBJ_premiumItemContainer->transform)
            ->SetData(rewards[index], index, int(rewards.size()));
}

// The template has the pictures.
void PopupCashShop::SetDefaultPremiumPackImages() {
    OBJ_premiumPackSpineContainer->SetActive(false);
    TXT_premiumPanelTitle->SetText(Locale("PREMIUM_PACK_DEFAULT_TITLE"));
    CashShopPanelBase::Alternate(*_premiumPackSpineDefault, {"A_idle1", 3}, {"A_idle2", 2});
}

// What the bundle lacks stays as it usually is.
void PopupCashShop::SetSpecialPremiumPackImages(const ServerStatics::CashShopPremiumPack& look) {
    TXT_premiumPanelTitle->SetText(Locale(look.title));
    if (const auto figure = BundleAsset<SkeletonData>(SPECIAL_PACK_BUNDLE, look.condition_val + "_SkeletonData")) {
        _premiumPackSpineDefault->gameObject->SetActive(false);
        OBJ_premiumPackSpineContainer->SetActive(true);
        _premiumPackSpineSpecial->SetData(figure);
        _premiumPackSpineSpecial->Play("idle1", true);
    }

    const std::pair<Ref<Image>, const char*> pictures[] = {
        {IMG_premiumPackBg, "_background"}, {IMG_premiumPackTitle, "_title"}, {IMG_premiumPackContents, "_contents"}};
    for (const auto& [image, ending] : pictures) {
        const auto sprite = BundleAsset<Sprite>(SPECIAL_PACK_BUNDLE, look.condition_val + ending);
        if (!sprite) continue;
        image->sprite = sprite;
        image->GetRect().SetPivot(sprite->pivot);
        if (image != IMG_premiumPackBg) image->SetNativeSize();
    }
}

void PopupCashShop::PurchasePremiumPack() {
    if (!_premiumPayment || !std::exchange(_buttonTouchable, false)) return;
    SetCashInfoVisible(false);
    Checkout::Buy(*_premiumPayment, [self = Ref(this)](bool isBought) {
        if (self) self->_buttonTouchable = true;
        if (isBought) PopupManager::Instance().Show<PopupPaymentSuccess>();
    });
}

// The player's coins

void PopupCashShop::ShowCoins() {
    const int cash = ServerModel::Instance().user_attr->cash;
    if (std::exchange(_coinCount, cash) != cash) SoundManager::Instance().PlaySFX("UI_Immediately_Complete");
    TXT_cash->SetText(Text::Format("{0:N0}", _coinCount));
}

void PopupCashShop::WriteCashInfo() {
    constexpr int MARGINS = 30, NARROWEST = 143, WIDEST = 223, HEIGHT = 106;
    float longest = 0;
    const auto write = [&longest](Label& line, const char* key, int coins) {
        line.SetText(Text::Replace(Locale(key), "[cash]", Text::Format("{0:N0}", coins)));
        longest = std::max(longest, line.PreferredSize().x);
    };
    const auto& goods = *ServerModel::Instance().user_attr;
    write(*TXT_cashInfoPaid, "CASH_INFO_PAID", CashInfo::BoughtCoins());
    write(*TXT_cashInfoFree, "CASH_INFO_FREE", goods.cash - CashInfo::BoughtCoins());
    write(*TXT_cashInfoTotal, "CASH_INFO_TOTAL", goods.cash);
    const int width = std::clamp(int(longest) + MARGINS, NARROWEST, WIDEST);
    BTN_cashInfoBalloon->GetComponent<RectTransform>()->SetSize({float(width), HEIGHT});
}

void PopupCashShop::Describe(Fields& field) {
    CashShopPopup::Describe(field);
    FIELDS(field, OBJ_premiumPackSpineContainer, OBJ_premiumItemContainer, OBJ_items, IMG_premiumPackBg,
           IMG_premiumPackContents, IMG_premiumPackTitle, IMG_eventTime, BTN_premiumBuy, TXT_premiumPanelTitle,
           TXT_premiumItemPrice, TXT_premiumItemPriceSymbol, TXT_premiumCashCount, TXT_eventTime, TXT_cashInfoTotal,
           TXT_cash, _premiumPackSpineDefault, _premiumPackSpineSpecial);
}
