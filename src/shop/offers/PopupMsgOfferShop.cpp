/*
 * Shows the jukebox with its parts, gives one part as a gift, sells the others and lets the player
 * put up the finished piece. PrevOpen fills in pictures and texts and starts the countdown;
 * SetItemStatus is called again whenever a part may have been gained, and starts the jukebox's
 * motion. The gift goes through a kept server call and UnseenRewards, the other parts through
 * PopupMsgOfferItemBuy. Putting it up sets bInstall and closes all popups, and PostClose does the
 * installing.
 */
#include "shop/offers/PopupMsgOfferShop.h"

#include <algorithm>

#include "account/settings/LegalPages.h"
#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "data/TimeLeft.h"
#include "data/model/PlayerFlag.h"
#include "data/model/records/Jukebox.h"
#include "data/statics/offers/MsgSpecialOffer.h"
#include "data/statics/shop/Payment.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "events/shared/Story.h"
#include "locale/ProjectExtensions.h"
#include "payment/Checkout.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "shop/offers/JukeboxPackage.h"
#include "shop/offers/PopupMsgOfferDetailView.h"
#include "shop/offers/PopupMsgOfferItemBuy.h"
#include "sound/SoundManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "ui/rewards/PopupCommonReward.h"

POPUP(PopupMsgOfferShop, "Event/MsgSpecialOffer", PopupAttribute::NO_BARS);

using EventHelper::JukeboxPackage;
using ProjectExtensions::Locale;

void PopupMsgOfferShop::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_completed, IMG_items, BTN_items, TXT_item_names, TXT_bt_items, OBJ_install_able, OBJ_install_not,
           IMG_deco_top, IMG_deco_top_left, IMG_deco_top_right, IMG_title_l, IMG_title_r, BTN_install, BTN_remainTime,
           BTN_close, BTN_withdrawal_right, TXT_remainTime, m_spine);
}

// What it shows

void PopupMsgOfferShop::PrevOpen() {
    QorPopup::PrevOpen();
    _offer = GetParam<std::shared_ptr<ServerStatics::MsgSpecialOffer>>(EPARAM::msgOfferInfo);
    e = JukeboxPackage::It().RoundToShow();
    // All that follows reads both the round and the offer, so it must not run without them.
    if (!e || !_offer) return Exit();
    SetPictures();
    SetTexts();
    // The figure is held still until Co_SetSpineStatus finds this popup on top.
    m_spine->timeScale = 0;
    SetItemStatus(true);
    StartRoutine(Co_Timer());
}

void PopupMsgOfferShop::SetPictures() {
    const auto show = [&](Image& image, const std::string& name) {
        image.sprite = BundleAsset<Sprite>(_offer->bundle_path, name);
    };
    for (int part = 1; part <= PARTS; ++part) show(*IMG_items[part - 1], Text::Format("item_{0}", part));
    show(*IMG_deco_top, "deco_title_bottom");
    show(*IMG_deco_top_left, "deco_title_left");
    show(*IMG_deco_top_right, "deco_title_right");
    show(*IMG_title_l, "title_textdeco_L");
    show(*IMG_title_r, "title_textdeco_R");
    show(*BTN_remainTime->GetComponent<Image>(), "time_bg");
    // If the bundle has no skeleton, the figure keeps the data it came with.
    if (const auto figure = BundleAsset<SkeletonData>(_offer->bundle_path, "UI_JUKEBOX_SkeletonData"))
        m_spine->SetData(figure);
    m_spine->Reinitialize();
}

void PopupMsgOfferShop::SetTexts() {
    for (int part = 1; part <= PARTS; ++part) {
        TXT_item_names[part - 1]->SetText(Locale(_offer->NameOfPart(part)));
        TXT_bt_items[part - 1]->SetText(part == GIFT ? Locale("BT_FREE") : PriceOf(part));
    }
}

std::string PopupMsgOfferShop::PriceOf(int part) const {
    const auto product = ServerStatics::Payment::GetPaymentById(_offer->PaymentOfPart(part));
    // Without a product the button's text stays empty.
    if (!product) return "";
    const Checkout::Price price = Checkout::PriceOf(*product);
    return price.currency + price.number;
}

// isOpenPopup decides only about the motion: true goes straight to the idle, false first plays how
// the newest part is built in.
void PopupMsgOfferShop::SetItemStatus(bool isOpenPopup) {
    for (int part = 1; part <= PARTS; ++part) {
        const bool isCollected = JukeboxPackage::HasPart(_offer->season, part);
        OBJ_completed[part - 1]->SetActive(isCollected);
        BTN_items[part - 1]->gameObject->SetActive(!isCollected);
    }
    const auto parts = JukeboxPackage::PartsOf(_offer->season);
    // Without a record of parts both are false, and OBJ_install_not is shown. Once the jukebox is
    // installed, neither of the two objects is.
    const bool isInstallable = parts && parts->IsInstallable(), isInstalled = parts && parts->isInstalled();
    OBJ_install_able->SetActive(isInstallable);
    OBJ_install_not->SetActive(!isInstallable && !isInstalled);
    // An earlier motion may still be waiting for the popups to go; left running, it would play
    // over the new one.
    _motion.Stop();
    _motion = StartRoutine(Co_SetSpineStatus(isOpenPopup));
}

// A new part is built in once nothing covers the jukebox.
Routine PopupMsgOfferShop::Co_SetSpineStatus(bool isOpenPopup) {
    co_await Until([this] {
        const PopupManager& popups = PopupManager::Instance();
        return popups.topPopup() == Ref<QorPopup>(this) && popups.reservedPopupCount() == 0;
    });
    m_spine->timeScale = 1;
    int count = 0;
    // The number of parts, not which ones, picks the animation: with 3 parts it plays "create3"
    // with the sound "JukeBox_U_Create_03", then loops "idle3".
    for (int part = 1; part <= PARTS; ++part) count += JukeboxPackage::HasPart(_offer->season, part);
    const std::string idle = Text::Format("idle{0}", count);
    if (count == 0 || isOpenPopup) {
        m_spine->Play(idle, true);
        co_return;
    }
    // OnButtonEvent ignores presses from here until the building animation has ended.
    isSpineAnimating = true;
    SoundManager::Instance().PlaySFX(Text::Format("JukeBox_U_Create_0{0}", count));
    m_spine->Play(Text::Format("create{0}", count), false, [this, idle](const std::string&) {
        isSpineAnimating = false;
        m_spine->Play(idle, true);
    });
}

Routine PopupMsgOfferShop::Co_Timer() {
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "POPUP_MSG_OFFER_SHOP_REMAIN_TIME",
                                    [this] { return e->GetLeftTime(); });
    // Reached when the countdown is over. The popup stays open, but from now on its buttons only
    // lead to the notice that the event is done.
    isEventPlaying = false;
    TXT_remainTime->SetText(Locale("EVENT_DONE"));
}

// The buttons

void PopupMsgOfferShop::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (isSpineAnimating || IsAnimating()) return;
    if (!isEventPlaying) {
        // The popup closes after the notice, and only if it is still there.
        const auto leave = WhileThere(*this, [this] { Close(); });
        return SimplePopup::Alert("POPUP_MSG_OFFER_SHOP_EVENT_DONE", leave, "EVENT_DONE");
    }
    if (BTN_close == &button) return Close();
    if (BTN_remainTime == &button) return PopupManager::Instance().Show<PopupMsgOfferDetailView>();
    if (BTN_install == &button) return PutUp();
    if (BTN_withdrawal_right == &button) return LegalPages::OpenWithdrawalRight();
    for (int part = 1; part <= PARTS; ++part)
        if (BTN_items[part - 1] == &button) return part == GIFT ? TakeGift() : OpenPart(part);
}

static constexpr const char* FREE_PART = "jukebox/gift";

// The season whose gift the player has been given. The server answers another device as it has answered the first, and
// pays nothing again.
static constexpr PlayerFlag<std::string> GIVEN{"JUKEBOX_GIFT"};

// Handles the answer to a gift call, whether sent just now or again later. A failed answer, or
// another one for the season in GIVEN, adds nothing; otherwise the season is noted and the items
// wait in UnseenRewards for ShowGift.
static const KeptCalls GIFTS(FREE_PART, [](const Json& itemIds, const KeptCalls::Answer& answer) {
    const std::string season = answer.data["jukebox"]["season"].AsText();
    if (!answer || (!season.empty() && GIVEN.Get() == season)) return;
    GIVEN.Set(season);
    UnseenRewards::Add(FREE_PART, itemIds.AsText());
});

void PopupMsgOfferShop::TakeGift() {
    const auto onTried = SimpleLoading::ShowUntil(WhileThere(*this, [this](bool) { ShowGift(); }));
    // A call still without an answer is sent again instead of making a second one. Both ways end
    // in ShowGift.
    if (!GIFTS.Unanswered().empty()) return KeptCalls::SendAgain(onTried);
    GIFTS.Send(_offer->free_item_ids, Server::Instance().wpayment_installJukebox({}, _offer->season, GIFT, true),
               onTried);
}

void PopupMsgOfferShop::ShowGift() {
    // What counts is whether a gift is waiting, not the result of the call, so one left from an
    // earlier try is shown too.
    const auto gift = UnseenRewards::Of(FREE_PART);
    if (!gift) return KeptCalls::TellIfPutOff();
    PopupManager::Instance().Show<PopupCommonReward>({{"item_ids", gift.items}, {ON_OPENED, gift.receipt}});
    // Called with the reward popup already requested; the building animation waits until that has
    // gone.
    SetItemStatus(false);
}

void PopupMsgOfferShop::OpenPart(int part) {
    using enum PopupMsgOfferItemBuy::EPARAM;
    const auto onClosed = WhileThere(*this, [this](const Parameters& answer) {
        // A popup closed without a purchase leaves the jukebox as it is, so no building animation
        // is replayed.
        if (answer.Get<bool>(buy_success)) SetItemStatus(false);
    });
    PopupManager::Instance().Show<PopupMsgOfferItemBuy>({{item_index, part}, {msgOfferInfo, _offer}}, onClosed);
}

// Its place is in one world only.
void PopupMsgOfferShop::PutUp() {
    const auto parts = JukeboxPackage::PartsOf(_offer->season);
    if (!parts || !parts->IsInstallable()) return;
    // With no start script there is no story to look for, and the popup only refreshes itself.
    if (ExtensionMethod::IsNullOrEmpty(_offer->start_lua_script)) return SetItemStatus(true);
    if (!EventHelper::IsStoryHere(_offer->start_lua_script)) return SimplePopup::Alert("POPUP_MSG_OFFER_NOT_HERE");
    // Must be set before CloseAll, because PostClose reads it.
    bInstall = true;
    PopupManager::Instance().CloseAll();
}

void PopupMsgOfferShop::PostClose() {
    QorPopup::PostClose();
    // Installing waits until this popup has closed; closing by other means does not set the flag.
    if (bInstall) JukeboxPackage::Install(_offer);
}
