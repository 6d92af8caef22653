#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/statics/world/Mission.h"
#include "engine/Single.h"
#include "engine/values/DateTime.h"
#include "engine/values/OrderedMap.h"

namespace ServerStatics {
struct EventMission;
}

// Which missions the player can take and how far they have come, from the tables and their state as they are now. It
// also remembers, in a file, the missions done since the mission list last closed, so that the list can show its
// progress.
class MissionEventManager {
public:
    using EMissionType = ServerStatics::Mission::EMissionType;

    static MissionEventManager& Instance() { return Single<MissionEventManager>(); }

    void Initialize();  // with each new world map, whose player may be another one

    // Not done yet, while all before them are; in the table's order. One whose time runs is among them.
    ServerStatics::Mission::List GetMissionList(int inAreaId, EMissionType inMissionType) const;
    std::vector<std::shared_ptr<ServerStatics::EventMission>> GetEventMissionList(EMissionType inMissionType) const;
    bool IsCompleteMission(std::string_view inMissionId, bool isEventWorld) const;
    OrderedMap<std::string, DateTime> GetPlayingTimeMissionData() const;  // when each running one ends
    bool IsAffordable(const ServerStatics::Mission& mission) const;  // its price is there, and nobody is at work on it
    bool CallsForPlayer(const ServerStatics::Mission& mission) const;  // can be paid with stars, or its work is done

    // By sub type only missions that cost stars count. One whose time runs counts as complete.
    int GetTotalMissionCount(int inAreaId, EMissionType inMissionType,
                             const std::optional<std::string>& inSampleSubType) const;
    int GetCompleteMissionCount(int inAreaId, EMissionType inMissionType,
                                const std::optional<std::string>& inSampleSubType) const;
    int GetTotalMissionCountByGroupId(int inAreaId, EMissionType inMissionType, std::string_view inGroupId) const;
    int GetCompleteMissionCountByGroupId(int inAreaId, EMissionType inMissionType, std::string_view inGroupId) const;

    const std::vector<std::string>& PrevCompleteMissionIds();
    void AddPrevCompleteMissionIds(const std::string& inId);  // only NORMAL missions are kept
    void ClearPrevCompleteMissionIds();

private:
    void LoadPrevCompleteMissionIds();
    void SavePrevCompleteMissionIds();

    std::vector<std::string> _prevCompleteMissionIds;
};
