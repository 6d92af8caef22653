#pragma once

#include "events/shared/RoundBanner.h"
#include "events/shared/races/GroupRace.h"

// The banner of a race in a group. Its balloon comments on the player's place.
class RaceBanner : public RoundBanner {
protected:
    virtual EventHelper::GroupRace& Race() const = 0;
    virtual std::string Comments() const = 0;  // "PUNCH_BALLOON_TEXT_", with 1 to 4 for the place, and 5 for any other

    EventHelper::EventBase& Event() const override { return Race(); }
    std::string Comment() const override;
    std::string CallToCollect() const override;
    Routine Co_Visit(int raceId) override { return Race().Co_ClickBanner(raceId); }
};
