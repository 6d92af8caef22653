#include "server/MissionRewards.h"

#include <utility>

#include "engine/Single.h"
#include "server/UnseenRewards.h"
#include "server/offline/OfflineValidationDataManager.h"

namespace {

struct Seen {
    std::string missionId;
};

}  // namespace

void MissionRewards::NoteSeen(const std::string& missionId) { Single<Seen>().missionId = missionId; }

void MissionRewards::Grant(const std::string& missionId, int action, const std::string& items) {
    const std::string source = "mission/" + missionId;
    const OfflineValidationDataManager::OneChange change;
    UnseenRewards::Grant(source, action, items);
    if (std::exchange(Single<Seen>().missionId, "") == missionId) UnseenRewards::Of(source).receipt();
}
