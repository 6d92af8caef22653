#pragma once

#include <memory>
#include <string>

#include "engine/Single.h"
#include "shop/offers/ScheduledOffer.h"

namespace ServerStatics {
struct BriefSpecialOffer;
}

// Finds the offer of a day or two for which the schedule has a round: its row has the round's number. It is for
// everybody, as often as its product can be bought.
class BriefOfferManager : public ScheduledOffer {
public:
    using Offer = std::shared_ptr<ServerStatics::BriefSpecialOffer>;

    static BriefOfferManager& it() { return Single<BriefOfferManager>(); }

    bool Init() override;
    bool HasRunningOffer() const override { return _targetOffer && GetRemainTime() > 0; }
    const Offer& RunningOfferData() const { return _targetOffer; }  // null when there is none
    std::string GetBannerIconInfo() const;                          // the row's "banner"; "" without an offer

private:
    Offer _targetOffer;
};
