#include "shop/OpeningCoins.h"

#include "core/ExtensionMethod.h"
#include "data/model/PlayerFlag.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/shop/CashshopTargetedOffer.h"
#include "data/statics/Statics.h"
#include "data/statics/offers/TargetedOffer.h"
#include "engine/values/Text.h"
#include "server/DecideByState.h"
#include "server/Server.h"
#include "shop/TargetedOfferManager.h"

static constexpr const char* OPENING_COINS = "shop/opening";

// The offer, while an answer is awaited.
static constexpr PlayerFlag<int> ASKED_FOR{"OPENING_ASKED_FOR"};

static bool IsOpen(int offerId) {
    const auto held = ServerModel::Instance().cashshop_targeted_offer_set.Get(Text::From(offerId));
    return held && ExtensionMethod::BoolValue(held->is_received);
}

void OpeningCoins::FindLost() {
    if (!ASKED_FOR.Has()) return;
    const auto offer = Statics::Instance().targeted_offer.Get(ASKED_FOR.Get());
    if (!offer || !IsOpen(offer->id)) return;
    ASKED_FOR.Forget();
    if (offer->GetOfferCount() > 0)
        UserFlagExtension::TARGETED_OFFER_COUNT_LIMIT.Set(TargetedOfferManager::Instance().AddOfferCount(offer->id));
    if (offer->open_cash > 0) UnseenRewards::Add(OPENING_COINS, Text::Format("1:0:{0}", offer->open_cash));
}

void OpeningCoins::Open(const std::shared_ptr<ServerStatics::TargetedOffer>& offer,
                        std::function<void(bool isOpen)> onAnswered) {
    const auto onDecided = [onAnswered = std::move(onAnswered)](bool isOpen) {
        if (isOpen) FindLost();
        onAnswered(isOpen);
    };
    const auto isOpen = [id = offer->id] { return IsOpen(id); };
    Server& server = Server::Instance();
    const std::vector state = {server.cashshop({}, true), server.userAttr({}, true)};
    ASKED_FOR.Set(offer->id);
    server.batch(DecideByState(state, isOpen, onDecided),
                 Json::Array().Add(server.cashshop_getTargetedOfferCash({}, offer->id, true)));
}

UnseenRewards::Reward OpeningCoins::Unseen() { return UnseenRewards::Of(OPENING_COINS); }
