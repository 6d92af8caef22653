#pragma once

#include "engine/Single.h"

// An offer that runs for some days.
// Not built: the offers
class SpecialOfferManager {
public:
    static SpecialOfferManager& it() { return Single<SpecialOfferManager>(); }

    void Init() {}
    bool HasRunningOffer() const { return false; }
};
