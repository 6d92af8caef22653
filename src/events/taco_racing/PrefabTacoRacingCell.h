/*
 * Fits the shared race row to the taco race.
 */
#pragma once

#include "events/shared/races/RaceRow.h"
#include "events/taco_racing/TacoRacing.h"

// A player in the taco race.
class PrefabTacoRacingCell : public RaceRow {
public:
    bool CountsInPlace() const override { return true; }

protected:
    const EventHelper::EventBase& Race() const override { return EventHelper::TacoRacing::It(); }
    // Three jumps in 0.9 seconds, whatever number is passed in.
    Count PointCount(int) const override { return {.jumps = 3, .seconds = 0.9f}; }
};
