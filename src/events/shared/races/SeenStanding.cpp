#include "events/shared/races/SeenStanding.h"

#include "engine/files/Preferences.h"
#include "storage/LocalDataManager.h"

namespace EventHelper {

int SeenInRace::Rank() const { return Preferences::GetInt(rank); }

Standing SeenInRace::Replace(int raceId, Standing now) const {
    const bool isSameRace = Preferences::GetInt(race) == raceId;
    const Standing before = isSameRace ? Standing{Rank(), Preferences::GetInt(points)} : Standing();
    if (!isSameRace) now = {};
    Preferences::SetInt(race, raceId);
    Preferences::SetInt(rank, now.rank);
    Preferences::SetInt(points, now.points);
    return before;
}

void SeenInRace::Forget() const {
    for (const char* key : {race, rank, points}) Preferences::Delete(key);
}

int SeenByPlayer::Rank() const { return LocalDataManager::Instance().GetUserData<int>(rank); }

Standing SeenByPlayer::Replace(Standing now) const {
    LocalDataManager& local = LocalDataManager::Instance();
    const Standing before{Rank(), local.GetUserData<int>(points)};
    local.SetUserData<int>(rank, now.rank, false);
    local.SetUserData<int>(points, now.points, true);
    return before;
}

}  // namespace EventHelper
