/*
 * Sells one part of the jukebox and reports to its opener through buy_success. PrevOpen takes the
 * part and the offer's row and shows picture, name, price and contents. A press on buy goes
 * through the policy check to Begin, which refreshes the player's parts from the server before
 * Purchase places the order. OnBought then makes sure the part is recorded, and Finish queues the
 * reward, sets the answer and closes. _isBusy keeps the buttons deaf along the way.
 */
#include "shop/offers/PopupMsgOfferItemBuy.h"

#include "account/settings/PopupPolicyAgreeBeforePayment.h"
#include "assets/loaders/BundleAsset.h"
#include "data/ItemIdsData.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Jukebox.h"
#include "data/statics/offers/MsgSpecialOffer.h"
#include "data/statics/shop/Payment.h"
#include "engine/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "payment/BoughtGoods.h"
#include "payment/Checkout.h"
#include "server/Server.h"
#include "shop/offers/JukeboxPackage.h"
#include "shop/panels/CashShopPanelBase.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "ui/rewards/PopupCommonReward.h"
#include "ui/rewards/RewardShow.h"

POPUP(PopupMsgOfferItemBuy, "Event/MsgSpecialOffer", PopupAttribute::NO_BARS);

using EventHelper::JukeboxPackage;
using ProjectExtensions::Locale;

void PopupMsgOfferItemBuy::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_reward, BTN_buy, BTN_close, TXT_content, TXT_title, TXT_price, TXT_currency);
}

// What it shows

void PopupMsgOfferItemBuy::PrevOpen() {
    QorPopup::PrevOpen();
    _part = GetParam<int>(EPARAM::item_index);
    // The opener must pass a row, as it is read at once.
    _mso = GetParam<std::shared_ptr<ServerStatics::MsgSpecialOffer>>(EPARAM::msgOfferInfo);
    IMG_reward->sprite = BundleAsset<Sprite>(_mso->bundle_path, Text::Format("item_{0}_1", _part));
    TXT_title->SetText(Locale(_mso->NameOfPart(_part)));
    ShowProduct();
}

static std::string NamesOfItems(const std::string& itemIds) {
    std::vector<std::string> names;
    for (const ItemIdsData& item : ItemIdsData::ParseItemIDs(itemIds))
        if (!item.IsNull()) names.push_back(RewardShow::NameWithCount(item));
    return Text::Join(names, ", ");
}

void PopupMsgOfferItemBuy::ShowProduct() {
    _paymentInfo = ServerStatics::Payment::GetPaymentById(_mso->PaymentOfPart(_part));
    // The popup stays open without a price; OnButtonEvent then answers to the close button alone.
    if (!_paymentInfo) return Log::Error("no payment data");
    CashShopPanelBase::ShowPrice(*_paymentInfo, *TXT_price, *TXT_currency);
    TXT_content->SetText(NamesOfItems(BoughtGoods::Of(*_paymentInfo)));
}

// Getting it

static void TellThatItIsOver() { SimplePopup::Alert("POPUP_MSG_OFFER_SHOP_EVENT_DONE", {}, "EVENT_DONE"); }

void PopupMsgOfferItemBuy::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (_isBusy) return;
    if (BTN_close == &button) return Close();
    if (!_paymentInfo) return;
    if (!JukeboxPackage::It().IsRunning(_mso->season)) return TellThatItIsOver();
    PopupPolicyAgreeBeforePayment::CheckProcess(*this, [this] { Begin(); });
}

// An order whose answer was lost may have gone through meanwhile: nobody pays for a part twice. And after the season a
// part is of no use.
void PopupMsgOfferItemBuy::Begin() {
    // Tests and sets in one step, so a second callback from the policy check cannot start another
    // order.
    if (std::exchange(_isBusy, true)) return;
    const auto onRefreshed = WhileThere(*this, [this](bool isAnswered) {
        _isBusy = false;
        if (!isAnswered) return;                                              // they have read why
        // An empty reward list shows no reward popup but still tells the opener that the player
        // has the part.
        if (JukeboxPackage::HasPart(_mso->season, _part)) return Finish("");  // LateOrders tells of the order
        if (!JukeboxPackage::It().IsRunning(_mso->season)) return TellThatItIsOver();
        _isBusy = true;
        Purchase();
    });
    Server::Instance().wpayment_jukebox(SimpleLoading::ShowUntil(onRefreshed), _mso->season, false);
}

void PopupMsgOfferItemBuy::Purchase() {
    Checkout::Buy(*_paymentInfo, WhileThere(*this, [this](bool isBought) {
        // After a purchase the buttons stay deaf until Finish closes the popup; a failed one frees
        // them for another try.
        _isBusy = isBought;
        if (isBought) OnBought();
    }));
}

// The part is the player's, whether or not the server can be asked for it at once.
void PopupMsgOfferItemBuy::OnBought() {
    // The result of the refresh is ignored. If the records still lack the part, it is added by
    // hand: part 3 turns "1,2" into "1,2,3", and an empty list into "3".
    const auto onRefreshed = WhileThere(*this, [this](bool) {
        if (!JukeboxPackage::HasPart(_mso->season, _part))
            if (const auto parts = JukeboxPackage::PartsOf(_mso->season))
                parts->seqs += Text::Format(parts->seqs.empty() ? "{0}" : ",{0}", _part);
        Finish(BoughtGoods::Of(*_paymentInfo));
    });
    JukeboxPackage::RefreshParts(_mso->season, onRefreshed);
}

void PopupMsgOfferItemBuy::Finish(const std::string& rewards) {
    if (!rewards.empty())
        PopupManager::Instance().Reserve<PopupCommonReward>(
            {{"item_ids", rewards}, {ON_OPENED, std::function<void()>(BoughtGoods::See)}});
    // Must be set before Close, since the shop reads it when this popup has closed.
    SetParam(EPARAM::buy_success, true);
    Close();
}
