#pragma once

#include "events/shared/races/RaceBanner.h"
#include "events/taco_racing/TacoRacing.h"

// The way to the taco race on the world map.
class UIBannerTacoRacing : public RaceBanner {
protected:
    EventHelper::GroupRace& Race() const override { return EventHelper::TacoRacing::It(); }
    std::string Comments() const override { return "TACO_RACE_BALLOON_TEXT_"; }
    std::string NextIdle() override;

private:
    int spineLoop = 0;  // how often its figure has rested since it last played
};
