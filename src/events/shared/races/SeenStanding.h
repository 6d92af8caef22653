#pragma once

#include "events/shared/races/GroupRanking.h"
#include "storage/Stored.h"

namespace EventHelper {

// What the player saw of a race's ranking when they last looked: popups start from it, and show what has changed since.
// The values are those of ELOCAL_DATA_KEY. The next race begins at nothing.
struct SeenStanding {
    RoundValue<bool> isOfRace;
    PlayerValue<int> rank, points;

    Standing In(int race) const;
    Standing Replace(int race, Standing now) const;  // gives what was there before
    void Forget(int race) const { isOfRace.In(race).Set(false); }
};

}  // namespace EventHelper
