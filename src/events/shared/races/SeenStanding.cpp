#include "events/shared/races/SeenStanding.h"

namespace EventHelper {

Standing SeenStanding::In(int race) const {
    return isOfRace.In(race).Get() ? Standing{rank.Get(), points.Get()} : Standing();
}

Standing SeenStanding::Replace(int race, Standing now) const {
    const LocalDataManager::OneChange change;
    const Standing before = In(race);
    isOfRace.In(race).Set(true);
    rank.Set(now.rank);
    points.Set(now.points);
    return before;
}

}  // namespace EventHelper
