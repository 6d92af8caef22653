#pragma once

#include "shop/offers/ScheduledOfferBanner.h"

// The brief offer's banner. Its figure may be the offer's own, and a balloon tells the bonus.
class UIBannerBriefSpecialOffer : public ScheduledOfferBanner {
protected:
    ScheduledOffer& Offer() const override;
    void ShowOffer() override;
    void OpenPopup() override;

private:
    void SetFigure();
};
