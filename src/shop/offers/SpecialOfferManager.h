#pragma once

#include <memory>

#include "engine/Single.h"
#include "engine/values/DateTime.h"

namespace ServerStatics {
struct SpecialOfferHvn;
}

// An offer that runs for some days.
// Not built: the offers
class SpecialOfferManager {
public:
    static SpecialOfferManager& it() { return Single<SpecialOfferManager>(); }

    bool Init() { return false; }  // chooses the offer that runs, if any
    bool HasRunningOffer() const { return false; }
    DateTime EndTime() const { return {}; }
    std::shared_ptr<ServerStatics::SpecialOfferHvn> RunningOfferData() const { return nullptr; }
};
