#pragma once

#include <memory>
#include <string>

#include "engine/Single.h"
#include "engine/values/DateTime.h"

namespace ServerStatics {
struct BriefSpecialOffer;
struct PermanentEvent;
}  // namespace ServerStatics

// Finds the offer of a day or two for which the schedule has a round: its row has the round's number. It is for
// everybody, as often as its product can be bought.
class BriefOfferManager {
public:
    using Offer = std::shared_ptr<ServerStatics::BriefSpecialOffer>;

    static BriefOfferManager& it() { return Single<BriefOfferManager>(); }

    bool Init();  // false when there is none now
    bool HasRunningOffer() const;
    const Offer& RunningOfferData() const { return _targetOffer; }  // null when there is none
    std::string GetBannerIconInfo() const;                          // the row's "banner"; "" without an offer

    // By the clock of its round, which may be the player's or the server's.
    DateTime EndTime() const { return _endTime; }
    DateTime ServerTimeLocalOrGmt() const;
    double GetRemainTime() const { return (_endTime - ServerTimeLocalOrGmt()).TotalSeconds(); }

private:
    Offer _targetOffer;
    std::shared_ptr<ServerStatics::PermanentEvent> _events;  // the round
    DateTime _endTime;
};
