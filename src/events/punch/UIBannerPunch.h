#pragma once

#include "events/punch/Punch.h"
#include "events/shared/races/RaceBanner.h"

// The way to the Punch race on the world map.
class UIBannerPunch : public RaceBanner {
protected:
    EventHelper::GroupRace& Race() const override { return EventHelper::Punch::It(); }
    std::string Comments() const override { return "PUNCH_BALLOON_TEXT_"; }
};
