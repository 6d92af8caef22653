#pragma once

#include "events/shared/RoundBanner.h"

// The way to Quenby's cellar on the world map. In the hot time its cup boils.
class UIBannerCoffeeCave : public RoundBanner {
public:
    void StartBanner() override;
    void UpdateBannerInfo() override;

protected:
    EventHelper::EventBase& Event() const override;
    std::string CallToCollect() const override;
    std::string NextIdle() override;
    Routine Co_Visit(int raceId) override;
};
