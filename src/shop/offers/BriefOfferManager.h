#pragma once

#include <memory>

#include "engine/Single.h"
#include "engine/values/DateTime.h"

namespace ServerStatics {
struct BriefSpecialOffer;
}

// An offer that runs for some hours.
// Not built: the offers
class BriefOfferManager {
public:
    static BriefOfferManager& it() { return Single<BriefOfferManager>(); }

    bool Init() { return false; }  // chooses the offer that runs, if any
    bool HasRunningOffer() const { return false; }
    DateTime EndTime() const { return {}; }
    std::shared_ptr<ServerStatics::BriefSpecialOffer> RunningOfferData() const { return nullptr; }
};
