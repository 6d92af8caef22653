#include "shop/TargetedOfferManager.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "data/model/records/shop/CashshopInfo.h"
#include "data/model/records/shop/CashshopTargetedOffer.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/offers/TargetedOffer.h"
#include "data/statics/shop/Payment.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/Log.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "shop/DailyCoins.h"
#include "shop/OpeningCoins.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "world/hud/TopCoinUI.h"

static auto& HeldOffers() { return ServerModel::Instance().cashshop_targeted_offer_set; }

// A reply renews the records that it names and leaves the others, so what is still the same record has ended.
void TargetedOfferManager::Reload(std::function<void(bool)> onAnswered) {
    const auto dropEnded = [before = HeldOffers(), onAnswered](bool isSuccess) {
        for (const auto& [id, offer] : before)
            if (isSuccess && HeldOffers().Get(id) == offer) HeldOffers().Remove(id);
        if (isSuccess) {
            DailyCoins::FindLost();
            OpeningCoins::FindLost();
        }
        onAnswered(isSuccess);
    };
    Server::Instance().cashshop(dropEnded, false);
}

void TargetedOfferManager::CheckNewOffer() {
    if (!NetworkHelper::IsOnline()) return;
    Reload([](bool isSuccess) {
        if (isSuccess) Instance().Init({});
    });
}

// A new offer

// The answer may come before the chains are known.
static const KeptCalls GIVEN("shop/offer", [](const Json& offerId, bool isCarriedOut) {
    const auto offer = Statics::Instance().targeted_offer.Get(offerId.AsInt());
    if (isCarriedOut && offer) TargetedOfferManager::Instance().NoteAsGiven(*offer);
});

// None while the answer to the last one is missing: the same would be chosen again.
void TargetedOfferManager::Init(std::function<void()> callback) {
    // A second choice would not know of the first, and could fall on the same group.
    if (const auto waiting = _waiting.lock()) return waiting->push_back(std::move(callback));

    _filter.Init();
    SetUserSequenceOfferData();
    const auto offer = GIVEN.Unanswered().empty() ? GetNewOffer() : nullptr;
    if (!offer) {
        UpdateNewSign();
        if (callback) callback();
        return;
    }

    const auto waiting = std::make_shared<Callbacks>(1, std::move(callback));
    _waiting = waiting;
    const auto onTried = [waiting](bool) {
        TargetedOfferManager& manager = Instance();
        manager._waiting.reset();
        manager.UpdateNewSign();
        for (const auto& next : *waiting)
            if (next) next();
    };
    GIVEN.Send(offer->id, Server::Instance().cashshop_addTargetedOfferInfo({}, offer->id, true), onTried);
}

// Empty when the table names no order, or one that can't be read.
static std::vector<int> GetWrittenGroupOrder() {
    std::vector<std::string> written;
    for (const auto& [id, row] : Statics::Instance().targeted_offer)
        if (row->group == TargetedOfferManager::META_DATA_ID_GROUP_ORDER)
            written.push_back(Json::Parse(row->condition_val_1)["group_order"].AsText());
    if (written.size() != 1 || ExtensionMethod::IsNullOrEmpty(written[0])) return {};

    std::vector<int> order;
    for (const std::string& part : Text::Split(Text::Trim(written[0], "\","), ',')) {
        const auto group = Text::ParseInt(part);
        if (!group) {
            Log::Warning("The group_order of the table targeted_offer can't be read: " + written[0]);
            return {};
        }
        order.push_back(*group);
    }
    return order;
}

static std::vector<int> GetGroupOrder() {
    std::vector<int> order = GetWrittenGroupOrder();
    if (!order.empty()) return order;
    for (const auto& [id, row] : Statics::Instance().targeted_offer) order.push_back(row->group);
    std::ranges::sort(order);
    return order;
}

static OrderedMap<int, int> GetWeightControlData() {
    OrderedMap<int, int> weights;
    for (const auto& [id, row] : Statics::Instance().targeted_offer)
        if (row->category == TargetedOfferManager::META_DATA_EMPTY_WEIGHT_CATEGORY)
            weights.Set(row->group, row->category_weight);
    return weights;
}

TargetedOfferFilter::Row TargetedOfferManager::GetNewOffer() const {
    TargetedOfferFilter::Rows candidates;
    for (const auto& [id, row] : Statics::Instance().targeted_offer)
        if (_filter.Filter(*row, _userSequenceOffers)) candidates.push_back(row);
    if (candidates.size() > 1) candidates = TargetedOfferFilter::FilterByGroupPriority(candidates, GetGroupOrder());
    return TargetedOfferFilter::FilterByCategoryWeight(candidates, GetWeightControlData());
}

void TargetedOfferManager::NoteAsGiven(const ServerStatics::TargetedOffer& offer) {
    SetUserSequenceOfferData();
    if (offer.IsSequenceOffer()) {
        _userSequenceOffers.Set(offer.sequence_offer_group, offer.id);
        UpdateSequenceOfferLocalData();
    }
    if (offer.category != TargetedOfferFilter::CATEGORY_ID_ALL_LEVEL_CLEARED) return;
    if (const auto seasons = EventHelper::RoundsOf(PermanentEventExtension::HIGH_LEVEL, false); !seasons.empty())
        ELOCAL_DATA_KEY::USER_TARGETED_OFFER_ICY_NIGHT_PACK_LAST_SEASON.Set(seasons.front()->subevent_id);
}

// Chains

void TargetedOfferManager::SetUserSequenceOfferData() {
    using ExtensionMethod::IntValue;
    const auto raise = [this](int chain, int offerId) {
        _userSequenceOffers.Set(chain, std::max(_userSequenceOffers.Get(chain), offerId));
    };
    const auto saved = ELOCAL_DATA_KEY::USER_TARGETED_SEQUENCE_OFFERS.Get();
    _userSequenceOffers.Clear();
    for (const std::string& entry : Text::Split(saved, ','))
        if (const auto parts = Text::Split(entry, ':'); parts.size() == 2)
            raise(IntValue(parts[0]), IntValue(parts[1]));

    // On a new device each chain starts behind the last offer whose rule holds already.
    const bool isNewDevice = ExtensionMethod::IsNullOrEmpty(saved);
    const int savedChains = _userSequenceOffers.Count();
    for (const auto& [id, row] : Statics::Instance().targeted_offer)
        if (row->IsSequenceOffer())
            raise(row->sequence_offer_group, isNewDevice && TargetedOfferFilter::GetCategoryResult(*row) ? id : 0);
    if (_userSequenceOffers.Count() > savedChains) UpdateSequenceOfferLocalData();

    for (const auto& [id, held] : HeldOffers())
        if (held->Offer && held->Offer->IsSequenceOffer()) raise(held->Offer->sequence_offer_group, held->Offer->id);
}

void TargetedOfferManager::UpdateSequenceOfferLocalData() const {
    std::vector<std::string> entries;
    for (const auto& [chain, offerId] : _userSequenceOffers) entries.push_back(Text::Format("{0}:{1}", chain, offerId));
    ELOCAL_DATA_KEY::USER_TARGETED_SEQUENCE_OFFERS.Set(Text::Join(entries, ","));
}

// What the shop has

TargetedOfferManager::Offers TargetedOfferManager::GetOffersToDisplay() const {
    const DateTime now = ServerModel::Instance().serverTime();
    Offers offers;
    for (const auto& [id, held] : HeldOffers())
        if (held->Offer && held->EndDate >= now &&
            ServerStatics::Payment::GetPaymentCount(held->Offer->GetPaymentId()) < 1)
            offers.push_back(held);
    return offers;
}

bool TargetedOfferManager::HasOffer() const { return !HeldOffers().IsEmpty(); }

bool TargetedOfferManager::HasOfferNotSeenBefore() const {
    for (const auto& [id, held] : HeldOffers())
        if (held->EndDate > ServerModel::Instance().serverTime() && !ExtensionMethod::BoolValue(held->is_received))
            return true;
    return false;
}

bool TargetedOfferManager::FreeCashPossible() const { return ServerDatas::CashshopInfo::CanTakeFreeCash(); }

bool TargetedOfferManager::AdsFreeCashPossible() const {
    return ADsWrapper::Instance().IsAvailable(ADsWrapper::AdsType::CashShopFreeCash, false);
}

void TargetedOfferManager::UpdateNewSign() { MessageBroker::Publish(TopCoinUI::MessageNewOffer{NewSignRequired()}); }
