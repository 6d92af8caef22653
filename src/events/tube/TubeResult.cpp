#include "events/tube/TubeResult.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/tube/TubeReward.h"
#include "events/tube/EveryoneTube.h"

// A place that isn't known may have brought something.
bool TubeResult::IsWaiting(int raceId) {
    using EventHelper::EveryoneTube;
    const auto entry = EveryoneTube::Entry(raceId);
    if (!entry || entry->rank != 0) return false;
    const int rank = EveryoneTube::GetRaceRank(), tier = ExtensionMethod::IntValue(entry->tier);
    if (rank == 0 || EveryoneTube::GetNextTier(rank) != tier) return true;
    return entry->Points() > 0 && std::ranges::any_of(Statics::Instance().tube_final_reward, [&](const auto& row) {
               return row.value->tier == tier && row.value->rank == rank;
           });
}
