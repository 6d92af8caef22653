#pragma once

#include "events/hero/Hero.h"
#include "events/shared/races/RaceRow.h"

// A player in the list of the hero race, from the fourth place on.
class PrefabHeroCell : public RaceRow {
protected:
    const EventHelper::EventBase& Race() const override { return EventHelper::Hero::It(); }
    Count PointCount(int) const override { return {.jumps = 1}; }
};
