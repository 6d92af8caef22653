#include "world/hud/TopCoinUI.h"

#include "data/model/GoodsSignal.h"
#include "data/model/ServerModel.h"
#include "device/AnalyticsManager.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "server/Server.h"
#include "shop/PopupCashShopV2.h"
#include "shop/TargetedOfferManager.h"
#include "shop/UIBannerCashShop.h"
#include "sound/SoundManager.h"
#include "stage/InGameStarter.h"
#include "stage/popups/PopupInGameStart.h"
#include "ui/QORBitmapFont.h"
#include "ui/popup/PopupManager.h"
#include "ui/rewards/RewardShow.h"
#include "world/WorldMapManager.h"
#include "world/hud/banners/UIBanner.h"

COMPONENT(TopCoinUI);

void TopCoinUI::Describe(Fields& field) {
    TopCounterUI::Describe(field);
    FIELDS(field, _txtCoinCount, _parent, _newOfferAnim);
}

void TopCoinUI::Awake() {
    TopCounterUI::Awake();
    MessageBroker::Subscribe<MessageUpdateCount>(*this, [this](const auto& message) { SetCoinCount(message); });
    MessageBroker::Subscribe<MessageEventBanner>(
        *this, [this](const auto& message) { SetEventBubble(message.bShow, message.eventStart); });
    MessageBroker::Subscribe<MessageNewOffer>(*this, [this](const auto& message) { SetNewOfferIcon(message); });
}

void TopCoinUI::Start() {
    _coinCount = RewardShow::ShownCash();
    MessageBroker::Subscribe<MessageGoods>(*this, [this](const auto&) { SetCoinCount(); });
    SetCoinCount();
}

// The count

void TopCoinUI::SetCoinCount() {
    Show(RewardShow::ShownCash(), true);
    SetNewSign();
}

void TopCoinUI::SetCoinCount(const MessageUpdateCount& message) {
    Show(message.Count, message.isPlayAnim);
    if (message.isPlayAnim) PlayArrival();
}

void TopCoinUI::Show(int count, bool sounds) {
    if (count != std::exchange(_coinCount, count) && sounds && !skipRewardSfx)
        SoundManager::Instance().PlaySFX("UI_Immediately_Complete");
    ShowCount(*_txtCoinCount, *_parent, count, MARGINS, MIN_WIDTH);
}

// The sign of a new offer

void TopCoinUI::SetNewOfferIcon(const MessageNewOffer& message) {
    const bool wasVisible = std::exchange(_newOfferVisible, message.hasNewOffer);
    if (message.hasNewOffer && wasVisible) return _newOfferAnim->Play("new_offer_idle");
    _newOfferAnim->Play(message.hasNewOffer ? "new_offer_show" : "new_offer_hide");

    const auto banner =
        WorldMapManager::Instance()->uiBanner()->Find(ServerStatics::EWorldBannerId::BANNER_ID_CASH_SHOP);
    if (const auto shop = Cast<UIBannerCashShop>(banner)) shop->UpdateNewSign(message.hasNewOffer);
    if (message.hasNewOffer) SetNewSign();
}

void TopCoinUI::SetNewSign() {
    TargetedOfferManager& offers = TargetedOfferManager::Instance();
    if (offers.NewSignRequired() && !_newSignWatch && gameObject->IsActive() && offers.HasOfferNotSeenBefore())
        _newSignWatch = StartRoutine(Co_WatchNewSign());
}

// An unseen offer may run out while the player looks at the map.
Routine TopCoinUI::Co_WatchNewSign() {
    do co_await Seconds(1);
    while (TargetedOfferManager::Instance().HasOfferNotSeenBefore());
    TargetedOfferManager::Instance().UpdateNewSign();
}

// The shop

void TopCoinUI::OnClick() {
    if (!MayOpenShop()) return;
    AnalyticsManager::GoodsShop(AnalyticsManager::Path::UI);
    const Json isNew = Json::Object().Set("new", TargetedOfferManager::Instance().NewSignRequired() ? "1" : "0");
    // Behind all that the shop asks before it opens, or a lost report would keep the player waiting.
    const auto report = [isNew](auto&) { Server::Instance().logs_stats({}, "cash_shop", isNew, false); };

    const auto stageStart = PopupManager::Instance().GetPopup<PopupInGameStart>();
    if (!stageStart) return PopupCashShopV2::OpenPopup(true, report, {}, nullptr);
    stageStart->Exit();
    // GoStage leads to the next stage of the road, and not to that of a ranking.
    const auto backToTheStage = [isRanked = InGameStarter::IsHighLevel(), param = stageStart->Param()](auto&) {
        if (isRanked) PopupManager::Instance().Show<PopupInGameStart>(param);
        else PopupInGameStart::GoStage([](bool) {}, {}, {}, true);
    };
    PopupCashShopV2::ReservePopup(true, report, backToTheStage, nullptr);
}
