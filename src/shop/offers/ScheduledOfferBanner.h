#pragma once

#include "data/Clocks.h"
#include "world/hud/banners/TimedBanner.h"

class ScheduledOffer;

// Leads from the world map to an offer, and counts the time that it has left.
class ScheduledOfferBanner : public TimedBanner {
public:
    void StartBanner() override;
    void UpdateBannerInfo() override;
    void OnClickButton() override;

protected:
    virtual ScheduledOffer& Offer() const = 0;
    virtual void ShowOffer() = 0;  // its figure, which is still, and its balloon
    virtual void OpenPopup() = 0;

private:
    RoundTime _endTime;  // RoundTime() without an offer
};
