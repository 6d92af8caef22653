#include "shop/offers/BriefOfferManager.h"

#include "data/PermanentEventExtension.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/offers/BriefSpecialOffer.h"
#include "data/statics/shop/Payment.h"
#include "events/EventHelper.h"

using ServerStatics::Payment;

static bool CanBeBought(int productId) {
    const auto product = Payment::GetPaymentById(productId);
    return product && (product->max_pay_count < 1 || Payment::GetPaymentCount(productId) < product->max_pay_count);
}

bool BriefOfferManager::Init() {
    _targetOffer = nullptr;  // it may have been another player's
    if (ServerModel::Instance().currentStage() < EventHelper::OfferEventHurdleLevel()) return false;
    const auto rounds = PermanentEventExtension::GetEnableListForUI(Statics::Instance().permanent_event,
                                                                    PermanentEventExtension::BRIEF_SPECIAL_OFFER);
    if (rounds.empty()) return false;
    const Offer offer = Statics::Instance().brief_special_offer.Get(rounds.front()->subevent_id);
    if (!offer || !CanBeBought(offer->payment_id_aos)) return false;
    _targetOffer = offer;
    SetRound(rounds.front());
    return true;
}

std::string BriefOfferManager::GetBannerIconInfo() const { return _targetOffer ? _targetOffer->banner : ""; }
