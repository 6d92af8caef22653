#include "shop/UIBannerCashShop.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "data/statics/shop/Payment.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "shop/PopupCashShopV2.h"
#include "shop/TargetedOfferManager.h"
#include "world/hud/TopGameCenterUI.h"

COMPONENT(UIBannerCashShop);

void UIBannerCashShop::Describe(Fields& field) {
    UIBannerBase::Describe(field);
    FIELDS(field, spine, OBJ_balloon, TXT_balloon, IMG_newIcon);
}

void UIBannerCashShop::StartBanner() {
    MessageBroker::Subscribe<TopGameCenterUI::MessageFold>(*this, [this](const auto& menu) {
        if (menu.isOpen) OBJ_balloon->SetActive(false);
        else DisplayBubbleText();
    });
    DisplayContents();
    if (!NetworkHelper::IsOnline()) return;
    TargetedOfferManager::Reload([self = Ref<UIBannerCashShop>(this)](bool isSuccess) {
        TargetedOfferManager& offers = TargetedOfferManager::Instance();
        if (isSuccess) offers.Init({});
        if (self) self->UpdateNewSign(offers.NewSignRequired());
    });
}

void UIBannerCashShop::UpdateNewSign(bool inNewSignRequired) {
    _newSignDisplaying = inNewSignRequired;
    DisplayContents();
}

void UIBannerCashShop::DisplayContents() {
    if (_newSignDisplaying) Beckon("idle2");
    else spine->Play("idle1", true);
    DisplayBubbleText();
    IMG_newIcon->gameObject->SetActive(_newSignDisplaying);
}

// The figure on the banner waves, and leaps about one time in five.
void UIBannerCashShop::Beckon(const char* animation) {
    spine->Play(animation, false, [this](const std::string&) { Beckon(Random::Int(0, 100) > 20 ? "idle2" : "idle3"); });
}

void UIBannerCashShop::DisplayBubbleText() {
    const std::string text = ProjectExtensions::Locale(_newSignDisplaying ? "CASH_SHOP_BANNER_NEW_OFFER"
                                                       : HasCashEvent()   ? "CASH_SHOP_BANNER_BONUS_EVENT"
                                                                          : "CASH_SHOP_BANNER_DEFAULT");
    TXT_balloon->SetText(text);
    OBJ_balloon->SetActive(!ExtensionMethod::IsNullOrEmpty(text));
}

bool UIBannerCashShop::HasCashEvent() {
    using ServerStatics::Payment;
    return Payment::IsPaymentBonusEventPlaying(Payment::Category::cash, PopupCashShopV2::BONUS_EVENT_ID) &&
           std::ranges::any_of(Payment::GetAvailablePayment(Payment::Category::cash),
                               [](const auto& payment) { return payment->count_bonus > 0; });
}

void UIBannerCashShop::OnClickButton() {
    if (!MayOpenPopup()) return;
    const Json isNew = Json::Object().Set("new", _newSignDisplaying ? "1" : "0");
    // Behind all that the shop asks before it opens, or a lost report would keep the player waiting.
    const auto report = [isNew](auto&) { Server::Instance().logs_stats({}, "cash_shop", isNew, false); };
    PopupCashShopV2::OpenPopup(true, report, {}, nullptr);
}
