#pragma once

#include "engine/Single.h"

// An offer that runs for some hours.
// Not built: the offers
class BriefOfferManager {
public:
    static BriefOfferManager& it() { return Single<BriefOfferManager>(); }

    void Init() {}
    bool HasRunningOffer() const { return false; }
};
