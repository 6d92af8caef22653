#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/Single.h"
#include "shop/TargetedOfferFilter.h"

namespace ServerDatas {
struct CashshopTargetedOffer;
}

// Chooses the offers that the cash shop makes to this player, and knows whether the shop has something new for them.
// The game server keeps the offers that they hold; this device keeps how far they have come in each chain of offers.
class TargetedOfferManager {
public:
    using Offers = std::vector<std::shared_ptr<ServerDatas::CashshopTargetedOffer>>;

    // Rows that are no offers. The one of this group has {"group_order": "2,1,3"} as its condition_val_1; one of this
    // category gives its group the weight of offering nothing.
    static constexpr int META_DATA_ID_GROUP_ORDER = 9999, META_DATA_EMPTY_WEIGHT_CATEGORY = 9999;

    static TargetedOfferManager& Instance() { return Single<TargetedOfferManager>(); }

    // Asks the game server what the player holds. After a failure the model is as it was.
    static void Reload(std::function<void(bool isSuccess)> onAnswered);
    // Gives them at most one new offer, and calls back when the game server has answered; at once when there is none.
    void Init(std::function<void()> callback);
    void CheckNewOffer();  // both, while online

    Offers GetOffersToDisplay() const;  // running, and never bought
    bool HasOffer() const;
    bool HasOfferNotSeenBefore() const;
    bool FreeCashPossible() const;
    bool AdsFreeCashPossible() const;

    bool NewSignRequired() const { return HasOfferNotSeenBefore() || FreeCashPossible() || AdsFreeCashPossible(); }
    void UpdateNewSign();                                         // tells the coin bar
    void NoteAsGiven(const ServerStatics::TargetedOffer& offer);  // its chain goes on behind it

    std::string AddOfferCount(int offerId) { return _filter.AddOfferCount(offerId); }
    const OrderedMap<int, int>& UserSequenceOffers() const { return _userSequenceOffers; }

private:
    using Callbacks = std::vector<std::function<void()>>;

    void SetUserSequenceOfferData();
    void UpdateSequenceOfferLocalData() const;
    TargetedOfferFilter::Row GetNewOffer() const;

    TargetedOfferFilter _filter;
    OrderedMap<int, int> _userSequenceOffers;  // by chain, the id of the last offer given; 0 for none
    std::weak_ptr<Callbacks> _waiting;         // for the offer that is being registered; that call owns them
};
