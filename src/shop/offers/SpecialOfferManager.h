#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/Single.h"
#include "shop/offers/ScheduledOffer.h"

namespace ServerStatics {
struct SpecialOfferHvn;
}

// Chooses the special offer of the days for which the schedule has one: of the rows for these days the first that is
// meant for this player and that they haven't bought yet.
class SpecialOfferManager : public ScheduledOffer {
public:
    using Offer = std::shared_ptr<ServerStatics::SpecialOfferHvn>;
    using Offers = std::vector<Offer>;

    static SpecialOfferManager& it() { return Single<SpecialOfferManager>(); }

    bool Init() override;
    bool HasRunningOffer() const override { return _specialOffer && GetRemainTime() > 0; }
    const Offer& RunningOfferData() const { return _specialOffer; }  // null when there is none

    // The marks (end_at) of all special offers that the player has bought, in their flags.
    static void SavePurchaseInfoLocalData(const ServerStatics::SpecialOfferHvn& row);
    static std::vector<int> GetPurchasedOfferEndAtIds();

    // A row's condition on the player: a kind and its numbers. "1" with "7:0" is an account of less than 7 days, "2"
    // with "30:2" at most 2 purchases in 30 days, "3" with "500:1" a last purchase for 500 cents or less. The last of
    // the numbers compares: 0 <, 1 <=, 2 =, 3 >=, 4 >. It may be left out of the first two, for <=.
    static bool IsPossibleOffer(int kind, std::string_view numbers);

private:
    static Offer GetSpecialOfferByPriority(Offers offers);

    Offer _specialOffer;
};
