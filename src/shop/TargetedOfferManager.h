#pragma once

#include "engine/Single.h"

// Chooses the offers that the cash shop makes to this player.
// Not built: the targeted offers
class TargetedOfferManager {
public:
    static TargetedOfferManager& Instance() { return Single<TargetedOfferManager>(); }

    void CheckNewOffer() {}
    void UpdateNewSign() {}
    bool NewSignRequired() const { return false; }
    bool HasOfferNotSeenBefore() const { return false; }
};
