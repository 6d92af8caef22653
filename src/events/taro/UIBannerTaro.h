#pragma once

#include "events/shared/RoundBanner.h"

// The way from the map to Tamsin's cards.
class UIBannerTaro : public RoundBanner {
protected:
    EventHelper::EventBase& Event() const override;
    bool NeedsNetwork() const override { return false; }  // the event itself tells who has none
    Routine Co_Visit(int raceId) override;
};
