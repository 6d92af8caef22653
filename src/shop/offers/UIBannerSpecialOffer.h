#pragma once

#include "shop/offers/ScheduledOfferBanner.h"

// The special offer's banner.
class UIBannerSpecialOffer : public ScheduledOfferBanner {
protected:
    ScheduledOffer& Offer() const override;
    void ShowOffer() override;
    void OpenPopup() override;
};
