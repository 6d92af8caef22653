#include "puzzle/stage/MissionManager.h"

#include <algorithm>

#include "core/ObserverManager.h"
#include "puzzle/stage/StageDataManager.h"

static const MissionData& Goals() { return StageDataManager::it().stageData.missionData; }

void MissionManager::Init() {
    _collected.Clear();
    for (const int type : Goals().MissionTypes()) _collected.Set(type, 0);
}

void MissionManager::Clear() { _collected.Clear(); }

bool MissionManager::IsMissionItem(int type) const { return Goals().IsMissionType(type); }
bool MissionManager::IsMissionItemType(int type) const { return _collected.Has(type); }

int MissionManager::GetRemainItemCount(int type) const {
    const int* collected = _collected.Find(type);
    return collected ? std::max(0, Goals().GetCount(type) - *collected) : -1;
}

bool MissionManager::CheckItemAllCollected(int type) const { return GetRemainItemCount(type) == 0; }

void MissionManager::UpdateMission(int type, float /*secondsUntilShown*/) {
    int* collected = _collected.Find(type);
    if (!collected) return;
    ++*collected;
    ObserverManager::it().Dispatch(EObserverEventKey::INGAME_MISSION_UPDATED);
}
