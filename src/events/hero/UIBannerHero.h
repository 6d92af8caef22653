#pragma once

#include "events/hero/Hero.h"
#include "events/shared/races/RaceBanner.h"

// The way to the hero race on the world map.
class UIBannerHero : public RaceBanner {
protected:
    EventHelper::GroupRace& Race() const override { return EventHelper::Hero::It(); }
    std::string Comments() const override { return "HERO_BALLOON_TEXT_"; }
};
