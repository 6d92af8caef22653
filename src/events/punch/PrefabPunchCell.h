#pragma once

#include "events/punch/Punch.h"
#include "events/shared/races/RaceRow.h"

// A player in the list of the Punch race, from the fourth place on.
class PrefabPunchCell : public RaceRow {
protected:
    const EventHelper::EventBase& Race() const override { return EventHelper::Punch::It(); }
};
