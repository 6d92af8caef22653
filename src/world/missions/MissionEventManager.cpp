#include "world/missions/MissionEventManager.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "core/files/FileIOExtension.h"
#include "core/platform/QORCommon.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/world/EvMissionStat.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Statics.h"
#include "data/statics/world/EventMission.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "storage/KeySettings.h"

using ServerStatics::EventMission;
using ServerStatics::Mission;

namespace {

Mission::List MissionsOfSubType(int area, int type, const std::optional<std::string>& subType) {
    return RowFilter::Where(Statics::Instance().mission, [&](const Mission& mission) {
        return mission.area == area && mission.type == type && mission.sub_type == subType && mission.star > 0;
    });
}

Mission::List MissionsOfGroup(int area, int type, std::string_view groupId) {
    if (groupId.empty() || groupId == "null") return {};
    return RowFilter::Where(Statics::Instance().mission, [&](const Mission& mission) {
        return mission.area == area && mission.type == type && mission.group_id == groupId;
    });
}

int CountBegunMissions(const Mission::List& missions) {
    const auto isBegun = [](const auto& mission) { return ServerModel::Instance().mission_stat_set.Has(mission->id); };
    return static_cast<int>(std::ranges::count_if(missions, isBegun));
}

bool IsOpenEventMission(const EventMission& mission) {
    if (ServerModel::Instance().ev_mission_stat_set.IsEmpty()) return mission.prev == "null";
    if ((mission.type != Mission::NORMAL && mission.type != Mission::CONNECTION) || mission.IsCleared()) return false;
    for (const std::string& before : Text::Split(Text::Replace(mission.prev, "\n", ""), ',')) {
        if (before == "null") return true;
        if (!MissionEventManager::Instance().IsCompleteMission(before, true)) return false;
    }
    return true;
}

std::string CompletedIdsPath() { return QORCommon::GetModelPath("PrevCompleMissionIds"); }
std::string CompletedIdsPassPhrase() { return KeySettings::Get("COMPLETED_MISSIONS"); }

}  // namespace

void MissionEventManager::Initialize() { _prevCompleteMissionIds.clear(); }

Mission::List MissionEventManager::GetMissionList(int inAreaId, EMissionType inMissionType) const {
    return Mission::GetOpenMissions(inAreaId, inMissionType);
}

std::vector<std::shared_ptr<EventMission>> MissionEventManager::GetEventMissionList(EMissionType inMissionType) const {
    const std::string_view world = NameOf(GameConfig::GetWorldInfo());
    return RowFilter::Where(Statics::Instance().event_mission, [&](const EventMission& mission) {
        return mission.world_id == world && mission.type == inMissionType && mission.CheckEnabled() &&
               IsOpenEventMission(mission);
    });
}

bool MissionEventManager::IsCompleteMission(std::string_view inMissionId, bool isEventWorld) const {
    if (!isEventWorld) return Mission::IsClearedMission(inMissionId);
    const auto state = ServerModel::Instance().ev_mission_stat_set.Get(inMissionId);
    return state && state->isClear();
}

OrderedMap<std::string, DateTime> MissionEventManager::GetPlayingTimeMissionData() const {
    OrderedMap<std::string, DateTime> ends;
    for (const auto& [id, state] : ServerModel::Instance().mission_stat_set)
        if (state->playingTimeMission() && Statics::Instance().mission.Has(id)) ends.Set(id, state->complete_tm);
    return ends;
}

bool MissionEventManager::IsAffordable(const ServerStatics::Mission& mission) const {
    const auto& goods = ServerModel::Instance().user_attr;
    return goods && goods->star >= mission.star && !GetPlayingTimeMissionData().Has(mission.id);
}

bool MissionEventManager::CallsForPlayer(const Mission& mission) const {
    const auto running = GetPlayingTimeMissionData();
    if (running.Has(mission.id)) return running.Get(mission.id) <= ServerModel::Instance().serverTime();
    return mission.star > 0 && IsAffordable(mission);
}

int MissionEventManager::GetTotalMissionCount(int inAreaId, EMissionType inMissionType,
                                              const std::optional<std::string>& inSampleSubType) const {
    return static_cast<int>(MissionsOfSubType(inAreaId, inMissionType, inSampleSubType).size());
}

int MissionEventManager::GetCompleteMissionCount(int inAreaId, EMissionType inMissionType,
                                                 const std::optional<std::string>& inSampleSubType) const {
    return CountBegunMissions(MissionsOfSubType(inAreaId, inMissionType, inSampleSubType));
}

int MissionEventManager::GetTotalMissionCountByGroupId(int inAreaId, EMissionType inMissionType,
                                                       std::string_view inGroupId) const {
    return static_cast<int>(MissionsOfGroup(inAreaId, inMissionType, inGroupId).size());
}

int MissionEventManager::GetCompleteMissionCountByGroupId(int inAreaId, EMissionType inMissionType,
                                                          std::string_view inGroupId) const {
    return CountBegunMissions(MissionsOfGroup(inAreaId, inMissionType, inGroupId));
}

const std::vector<std::string>& MissionEventManager::PrevCompleteMissionIds() {
    if (_prevCompleteMissionIds.empty()) LoadPrevCompleteMissionIds();
    std::erase_if(_prevCompleteMissionIds, [](const std::string& id) { return !Statics::Instance().mission.Has(id); });
    return _prevCompleteMissionIds;
}

void MissionEventManager::AddPrevCompleteMissionIds(const std::string& inId) {
    if (_prevCompleteMissionIds.empty()) LoadPrevCompleteMissionIds();
    const auto mission = Statics::Instance().mission.Get(inId);
    if (!mission || mission->type != Mission::NORMAL || std::ranges::count(_prevCompleteMissionIds, inId) > 0) return;
    _prevCompleteMissionIds.push_back(inId);
    SavePrevCompleteMissionIds();
}

void MissionEventManager::ClearPrevCompleteMissionIds() {
    _prevCompleteMissionIds.clear();
    SavePrevCompleteMissionIds();
}

void MissionEventManager::LoadPrevCompleteMissionIds() {
    using Ids = std::vector<std::string>;
    const std::string path = CompletedIdsPath();
    if (!Files::Exists(path)) return;
    _prevCompleteMissionIds = FileIOExtension::LoadFromFile<Ids>(path, CompletedIdsPassPhrase()).value_or(Ids());
}

void MissionEventManager::SavePrevCompleteMissionIds() {
    const auto result =
        FileIOExtension::SaveAsFile(_prevCompleteMissionIds, CompletedIdsPath(), CompletedIdsPassPhrase());
    if (result == FileIOExtension::EReturn::WRITING_ERROR) OfflineValidationDataManager::Instance().TellOfFullDisk();
}
