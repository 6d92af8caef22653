#include "shop/PopupCashShopV2.h"

#include "account/settings/LegalPages.h"
#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/Unasked.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/shop/CashshopInfo.h"
#include "data/statics/shop/Payment.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "locale/ProjectExtensions.h"
#include "payment/LateOrders.h"
#include "payment/PaymentManager.h"
#include "server/OfflineNotice.h"
#include "server/PopupNetworkUnavailable.h"
#include "server/ServerReach.h"
#include "shop/CashInfo.h"
#include "shop/CashShopScrollView.h"
#include "shop/TargetedOfferManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/SimplePopup.h"
#include "world/hud/TopCoinUI.h"

COMPONENT(PopupCashShopV2);

void PopupCashShopV2::Describe(Fields& field) {
    CashShopPopup::Describe(field);
    FIELDS(field, IMG_cashBg, IMG_paidCash, IMG_freeCash, TXT_userCash, TXT_paidCashAmount, TXT_freeCashAmount,
           _scrollView);
}

// The way in

namespace {

struct ShopVisit {
    bool isReserved;
    PopupManager::CreationCallback onCreated;
    QorPopup::ClosedCallback onClosed;
    Parameters param;

    void Begin(bool checksUserOffer) const;
    void Enter(bool hasReloaded) const;
    void Open(bool hasReloaded) const;
    void Refuse() const;
};

void ShopVisit::Begin(bool checksUserOffer) const {
    using Bundles = WorldMapAssetBundleManager;
    const std::string bundle = AssetbundleUrlExtension::GetPath(PopupCashShopV2::ASSETBUNDLE_NAME);
    if (Bundles::CheckBundleStatus(bundle) == Bundles::EBundleStatus::Downloading)
        return SimplePopup::Alert("ALERT_CANT_JOIN_ASSET_DOWNLOADING", [*this] { Refuse(); });
    if (!NetworkHelper::IsOnline()) {
        if (PopupManager::Instance().GetPopup<PopupNetworkUnavailable>()) return Refuse();
        return OfflineNotice::Tell([*this, checksUserOffer] { Begin(checksUserOffer); }, {}, [*this] { Refuse(); });
    }
    if (!checksUserOffer) return Enter(false);

    // A slow server keeps nobody waiting: the shop has the offers that the player had on coming to the map.
    if (ServerReach::isSlow && ServerModel::Instance().cashshop_info) {
        const Unasked::Answer quietly(true);
        TargetedOfferManager::Instance().CheckNewOffer();
        return Open(false);
    }

    TargetedOfferManager::Reload(SimpleLoading::ShowUntil([*this](bool isSuccess) {
        if (isSuccess) return Enter(true);
        Log::Error("cashshop 서버 콜 오류 - 기본 상점 구성로 대체");
        Refuse();
    }));
}

// A new offer takes another call.
void ShopVisit::Enter(bool hasReloaded) const {
    TargetedOfferManager::Instance().Init(SimpleLoading::ShowUntil([*this, hasReloaded] { Open(hasReloaded); }));
}

void ShopVisit::Open(bool hasReloaded) const {
    Parameters table = param;
    table.Set(PopupCashShopV2::POPUP_PARAM_EXTENDED, false);
    table.Set(PopupCashShopV2::POPUP_PARAM_USER_MODEL_ERROR, hasReloaded || bool(param));
    if (onClosed) table.Set(LEADS_ON, true);  // back to the page that has closed for the shop
    if (isReserved) PopupManager::Instance().Reserve<PopupCashShopV2>(table, onClosed, onCreated);
    else PopupManager::Instance().Show<PopupCashShopV2>(table, onClosed, onCreated);
    ADsWrapper::Instance().EnqueueLog_Quorbix(ADsWrapper::AdsType::CashShopFreeCash,
                                              ADsWrapper::QuorbixLogType::Exposure);
}

// Whoever closed their own popup for the shop brings it back in this callback.
void ShopVisit::Refuse() const {
    if (onClosed) onClosed(Parameters());
}

}  // namespace

void PopupCashShopV2::OpenPopup(bool inCheckUserOffer, PopupManager::CreationCallback inCreationCallback,
                                ClosedCallback inClosedCallback, Parameters inParam) {
    ShopVisit{false, inCreationCallback, inClosedCallback, inParam}.Begin(inCheckUserOffer);
}

void PopupCashShopV2::ReservePopup(bool inCheckUserOffer, PopupManager::CreationCallback inCreationCallback,
                                   ClosedCallback inClosedCallback, Parameters inParam) {
    ShopVisit{true, inCreationCallback, inClosedCallback, inParam}.Begin(inCheckUserOffer);
}

Ref<PopupCashShopV2> PopupCashShopV2::Shown() {
    const auto shop = PopupManager::Instance().GetPopup<PopupCashShopV2>();
    return shop && shop->gameObject->IsActive() ? shop : nullptr;
}

// Opening and closing

void PopupCashShopV2::PrevOpen() {
    CashShopPopup::PrevOpen();
    PaymentManager::Instance().CheckUnfinishedPaymentWithGettingProductInfo({}, true);
    MessageBroker::Subscribe<MessageLateOrders>(*this, [this](const auto&) { Renew(); });

    _isExtendedPopup = GetParam<bool>(POPUP_PARAM_EXTENDED);
    _scrollView->Init();
    _scrollView->UpdateItems(_isExtendedPopup);
    _scrollView->Display();
    UpdateCashText();
    const bool hasInfo = SetCashInfoByCountry();
    IMG_cashBg->GetRect().SetAnchoredPosition({hasInfo ? 15.5f : 0, 0});
    IMG_cashBg->GetRect().SetSize({hasInfo ? 213.0f : 190.0f, 45.6f});
}

void PopupCashShopV2::Renew() {
    _scrollView->UpdateItems(_isExtendedPopup);
    _scrollView->Display();
    UpdateCashText();
}

void PopupCashShopV2::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (&button == BTN_close.Get()) return Exit();
    if (&button == BTN_cashInfo.Get()) return SetCashInfoVisible(!BTN_cashInfoBalloon->gameObject->IsActiveSelf());
    if (&button == BTN_cashInfoBalloon.Get()) return SetCashInfoVisible(false);
    if (&button != BTN_withdrawal_right.Get()) return;

    SetCashInfoVisible(false);
    LegalPages::OpenWithdrawalRight();
}

void PopupCashShopV2::Exit() {
    if (IsClosed()) return;
    if (const auto next = GetParam<std::function<void()>>(POPUP_PARAM_NEXT_POPUP_CALLBACK)) next();
    QorPopup::Exit();
}

void PopupCashShopV2::PrevClose() {
    using ServerStatics::Payment;
    if (!Payment::IsPaymentBonusEventPlaying(Payment::Category::cash, BONUS_EVENT_ID))
        MessageBroker::Publish(TopCoinUI::MessageEventBanner{.bShow = false, .eventStart = "end"});
    QorPopup::PrevClose();
}

void PopupCashShopV2::PostClose() {
    CashShopPopup::PostClose();
    _scrollView->Clear();
}

// The player's coins

void PopupCashShopV2::UpdateCashText() {
    const auto& goods = ServerModel::Instance().user_attr;
    const int total = goods ? goods->cash : 0, paid = CashInfo::BoughtCoins();
    UpdateUserCashCount(total);
    TXT_paidCashAmount->SetText(Text::Format("{0:N0}", paid));
    TXT_freeCashAmount->SetText(Text::Format("{0:N0}", total - paid));
}

void PopupCashShopV2::UpdateUserCashCount(int inCount) { TXT_userCash->SetText(Text::Format("{0:N0}", inCount)); }

Vector3 PopupCashShopV2::GetUserCashPosition() const { return TXT_userCash->transform->Position(); }

void PopupCashShopV2::OnAdsFreeCashReceived(const std::string& inReward) {
    _scrollView->OnAdsFreeCashReceived(inReward);
}

// Two titles, each followed by a coin and its amount, in a balloon as wide as they need.
void PopupCashShopV2::WriteCashInfo() {
    constexpr float COIN_WIDTH = 30, MARGIN = 8, HEIGHT = 53.6f;
    TXT_cashInfoPaid->SetText(ProjectExtensions::Locale("PAID_CASH"));
    TXT_cashInfoFree->SetText(ProjectExtensions::Locale("BT_FREE"));
    UpdateCashText();

    const float start = IMG_paidCash->GetRect().AnchoredPosition().x;
    const float titleToAmount = IMG_paidCash->GetRect().Size().x + MARGIN + COIN_WIDTH;
    const float freeTitle = start + titleToAmount + TXT_paidCashAmount->PreferredSize().x + 2 * MARGIN;
    const float end = freeTitle + titleToAmount + TXT_freeCashAmount->PreferredSize().x;
    TXT_paidCashAmount->GetRect().SetAnchoredPosition({start + titleToAmount, 0});
    IMG_freeCash->GetRect().SetAnchoredPosition({freeTitle, 0});
    TXT_freeCashAmount->GetRect().SetAnchoredPosition({freeTitle + titleToAmount, 0});
    BTN_cashInfoBalloon->GetComponent<RectTransform>()->SetSize({end + 6 * MARGIN - start, HEIGHT});
}

// "More"

void PopupCashShopV2::ChangeExtendedPopup() {
    if (!std::exchange(_isExtendedPopup, true)) StartRoutine(Co_ChangeToExtendedView());
}

// The four columns gather on the first like a hand of cards, and all columns fan out from there.
Routine PopupCashShopV2::Co_ChangeToExtendedView() {
    constexpr double GATHER = 0.2, SWING_OUT = 0.3, SWING_BACK = 0.4;  // seconds
    Transform& view = *_scrollView->transform;
    const auto container = GameObject::Create("Container", view.Parent());
    container->AddComponent<RectTransform>();
    container->AddComponent<CanvasGroup>()->blocksTouches = false;
    const auto oldCells = _scrollView->CacheOldCells(*container->transform);
    const Vector3 gatheringPoint = oldCells.empty() ? view.Position() : oldCells.front()->Position();
    _scrollView->ChangeToExtendedView(gatheringPoint);
    co_await NextFrame();
    co_await NextFrame();

    for (const auto& cell : oldCells) Tween::Move(*cell, gatheringPoint, GATHER).Ease(EEase::OUT_SINE);
    co_await Seconds(GATHER);

    GameObject::Destroy(container);
    _scrollView->UnfoldExtendedView();
    PlaySound("Shop_Unfold@sfx_ui");
    const Vector3 origin = view.LocalPosition();
    Tween::Sequence({Tween::MoveLocal(view, origin + Vector3{150, 0, 0}, SWING_OUT).Ease(EEase::OUT_SINE),
                     Tween::MoveLocal(view, origin, SWING_BACK).Ease(EEase::OUT_BACK)});
    co_await Seconds(SWING_OUT + SWING_BACK);
    _scrollView->SetScrollEnable(true);
}
