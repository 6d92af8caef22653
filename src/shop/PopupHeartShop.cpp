#include "shop/PopupHeartShop.h"

#include "data/ItemIdsData.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/shop/ItemPackage.h"
#include "device/AnalyticsManager.h"
#include "device/adverts/ADsWrapper.h"
#include "device/adverts/PopupAdvertise.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "payment/PopupPaymentSuccess.h"
#include "server/Server.h"
#include "shop/PopupCashShopV2.h"
#include "sound/SoundManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(PopupHeartShop);

static void RunHeartShopAction(const Parameters& param, PopupHeartShop::EParam key) {
    if (const auto action = param.Get<std::function<void()>>(key)) action();
}

std::shared_ptr<ServerStatics::ItemPackage> PopupHeartShop::GetHeartItemPacakge() {
    using ServerStatics::ItemPackage;
    for (const auto& [id, package] : Statics::Instance().item_package) {
        if (package->category != ItemPackage::POPUP_HEART_SHOP || package->type != ItemPackage::NORMAL) continue;
        const auto items = ItemIdsData::ParseItemIDs(package->item_ids);
        if (items.size() != 1) Log::Error("Parsed ItemIdsData is NULL || Count != 1");
        else if (items[0].item_type == ItemIdsData::HEART) return package;
    }
    return nullptr;
}

void PopupHeartShop::PrevOpen() {
    using ProjectExtensions::Locale;
    QorPopup::PrevOpen();
    BTN_buy->gameObject->SetActive(false);
    _targetItemPackage = GetHeartItemPacakge();
    if (!_targetItemPackage) {
        Log::Error("hear item package is not exist");
        return Leave();
    }
    FinalButton::Declare(*BTN_buy, [this] { Buy(); });
    StartRoutine(Co_ShowBuyButton());
    m_spine_shop->timeScale = m_spine_lack->timeScale = 0;

    const auto& clock = ServerModel::Instance().heartSimulator;
    const bool isFull = clock && clock->IsFull();
    OBJ_heart_shop->SetActive(isFull);
    OBJ_heart_lack->SetActive(!isFull);
    TXT_title->SetText(Locale(isFull ? "POPUP_HEART_SHOP_TITLE" : "POPUP_HEART_SHOP_TITLE_HEART_LACK"));
    TXT_balloon_lack->SetText(Locale("POPUP_HEART_SHOP_SPEECH_HEART_LACK"));
    if (clock)
        clock->nextHeartRemainSecondsObserable().Subscribe(*this,
                                                           [this](int seconds) { SayWhenTheNextComes(seconds); });
    TXT_heart_count->SetText(Text::Format("+{0}", ItemIdsData(_targetItemPackage->item_ids).item_count));
    TXT_price->SetText(Text::Format("{0:N0}", _targetItemPackage->cash));

    RaiseCounters({ECounter::Heart, ECounter::Cash}, 1, true);
}

void PopupHeartShop::SayWhenTheNextComes(int seconds) {
    if (seconds <= 0) return;
    const std::string time = Text::Format("{0}:{1:00}", seconds / 60, seconds % 60);
    TXT_balloon_lack->SetText(ProjectExtensions::Locale("POPUP_HEART_SHOP_SPEECH_NEXT_HEART", time));
}

Routine PopupHeartShop::Co_ShowBuyButton() {
    co_await NextFrame();
    BTN_buy->gameObject->SetActive(true);
}

void PopupHeartShop::PostOpen() {
    QorPopup::PostOpen();
    m_spine_shop->timeScale = m_spine_lack->timeScale = 1;
    OBJ_balloon_shop->SetActive(true);
    OBJ_balloon_lack->SetActive(true);
}

void PopupHeartShop::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (IsClosed() || BTN_close != &button) return;
    Leave();
    AddClosedCallback([](const Parameters&) { OfferAdvert(); });  // a waiting popup would keep them from the map
}

void PopupHeartShop::OnAndroidBackbutton() {
    if (!IsAnimating()) OnButtonEvent(*BTN_close);
}

// Buying

void PopupHeartShop::Buy() {
    if (Param().Has(EParam::C_FROM_POPUP) && ServerModel::Instance().AreHeartsEndless()) {  // they have come meanwhile
        RunHeartShopAction(Param(), EParam::C_FROM_POPUP);
        return Exit();
    }
    if (ServerModel::Instance().user_attr->cash < _targetItemPackage->cash) return GoToCashShop();
    const auto onAnswered =
        SimpleLoading::ShowUntil(WhileThere(*this, [this](bool isBought) { isBought ? OnBought() : OnRefused(); }));
    Server::Instance().payment_package(onAnswered, _targetItemPackage->id, "1", 1, false);
}

void PopupHeartShop::GoToCashShop() {
    static constexpr const char* NEXT = PopupCashShopV2::POPUP_PARAM_NEXT_POPUP_CALLBACK;
    // Whoever needed hearts for a stage and has found some there, or endless ones, goes on to it.
    const std::function<void()> comeBack = [param = Param()] {
        const bool isForStage = param.Has(EParam::C_FROM_POPUP);
        if (isForStage && ServerModel::Instance().HasHeart()) RunHeartShopAction(param, EParam::C_FROM_POPUP);
        else PopupManager::Instance().Reserve<PopupHeartShop>(param);
    };
    const auto onClosed = [param = Param()](const Parameters& answer) {
        const bool hasOpened = answer.Has(NEXT);
        if (!hasOpened) RunHeartShopAction(param, EParam::C_NOTHING_BOUGHT);
    };
    AnalyticsManager::GoodsShop(AnalyticsManager::Path::HEART_SHOP);
    PopupCashShopV2::ReservePopup(true, {}, onClosed, {{NEXT, comeBack}});
    Exit();
}

void PopupHeartShop::OnBought() {
    AnalyticsManager::SpendVirtualCurrency(_targetItemPackage->id);
    SoundManager::Instance().StopSFX("UI_Buy_Heart");
    const auto onThanked = [self = Ref(this), param = Param()](const Parameters&) {
        // The page of the stage lifts them next, and would lose them with this one.
        if (self && param.Has(EParam::C_FROM_POPUP)) self->LowerCounters();
        RunHeartShopAction(param, EParam::C_FROM_POPUP);
        if (self) self->Exit();
    };
    const std::function<void()> hide = WhileThere(*this, [this] { Bg()->SetActive(false); });  // it only has to leave
    PopupManager::Instance().Show<PopupPaymentSuccess>(
        {{PopupPaymentSuccess::BUY_HEART, std::string("1")}, {ON_OPENED, hide}}, onThanked);
}

void PopupHeartShop::OnRefused() {
    AddClosedCallback([](const Parameters& param) {
        SimplePopup::Alert(
            "POPUP_PAYMENT_FAIL_DESC", [param] { RunHeartShopAction(param, EParam::C_NOTHING_BOUGHT); },
            "POPUP_PAYMENT_FAIL_TITLE", true, PopupSimple::ESoundType::fail);
    });
    Exit();
}

// Leaving with empty hands

void PopupHeartShop::Leave() {
    AddClosedCallback([](const Parameters& param) { RunHeartShopAction(param, EParam::C_NOTHING_BOUGHT); });
    Close();
}

// How often the advert for a heart can be refused on a day
static constexpr Setting ADVERTISE_HEART_LACK_NOT_TODAY{"advertise_heart_lack_not_today", 3};

void PopupHeartShop::OfferAdvert() {
    if (ServerModel::Instance().HasHeart()) return;
    const int limit = ADVERTISE_HEART_LACK_NOT_TODAY();
    if (PopupAdvertise::HeartsDeclinedToday() < limit)
        ADsWrapper::Instance().TryShowPopup(ADsWrapper::AdsType::HeartLack);
}

void PopupHeartShop::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_heart_shop, OBJ_balloon_shop, OBJ_heart_lack, OBJ_balloon_lack, BTN_close, BTN_buy, TXT_title,
           TXT_balloon_lack, TXT_heart_count, TXT_price, m_spine_shop, m_spine_lack);
}
