#pragma once

#include "events/shared/races/GroupRanking.h"

namespace EventHelper {

// What the player saw of a race's ranking when they last looked: popups start from it, and show what has changed since.
// The keys are those of ELOCAL_DATA_KEY.

// Kept for whoever plays on this device, and only for one race. The next one begins at nothing.
struct SeenInRace {
    const char *race, *rank, *points;

    int Rank() const;
    Standing Replace(int raceId, Standing now) const;  // gives what was there before
    void Forget() const;
};

// Kept for the player, whatever the race.
struct SeenByPlayer {
    const char *rank, *points;

    int Rank() const;
    Standing Replace(Standing now) const;  // gives what was there before
    void Forget() const { Replace({}); }
};

}  // namespace EventHelper
