#pragma once

#include <functional>
#include <memory>
#include <vector>

namespace ServerStatics {
struct FailItemOffer;
}

// Decides whether a lost stage brings the offer of a booster for the next try, and of which one. With a setting of 3
// it comes at the third loss in a row, the sixth and so on, until a stage is cleared. One lives for each lost stage.
class InduceItemPurchaseController {
public:
    using Offer = std::shared_ptr<ServerStatics::FailItemOffer>;
    using Offers = std::vector<Offer>;

    bool SetItem();  // true when an offer is due and there is one for this player
    void OpenPopup(std::function<void()> inCallback);

    // A booster that the player owns; else one that they can afford; else a dearer one. Null for none.
    static Offer GetOfferTarget();
    static Offer GetOfferByRatio(const Offers& inTargets);  // drawn by their rates
    static Offer GetTargetOffer();                          // the same from the whole table, with rates in percent
    static bool CheckTargetOfferValid(const ServerStatics::FailItemOffer& inTarget);  // this stage allows its booster

private:
    Offer _target;
};
