#pragma once

#include "events/royale/DiradAdizuz.h"
#include "events/shared/races/RaceBanner.h"

// The way to the lantern show on the world map. Its balloon comments on the place of the player's team.
class UIBannerDiradAdizuz : public RaceBanner {
protected:
    EventHelper::GroupRace& Race() const override { return EventHelper::DiradAdizuz::It(); }
    std::string Comments() const override { return "LAZER_ROYALE_BALLOON_TEXT_"; }
};
