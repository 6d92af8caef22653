#include <algorithm>

#include "core/GameConfig.h"
#include "core/routines/Unasked.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/world/Character.h"
#include "data/model/records/world/StructureStat.h"
#include "data/statics/Statics.h"
#include "data/statics/world/EventMission.h"
#include "data/statics/world/Mission.h"
#include "data/statics/world/WorldStructure.h"
#include "engine/values/Text.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "server/offline/UploadOfflineLog.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/script/ScriptChanges.h"

// How MissionScriptEventManager puts a world back to just before one of its missions

namespace {

struct StorySoFar {
    std::vector<std::string> missionIds, scriptNames;
    std::vector<std::string> laterMissionIds;
    int episode = 1;
};

std::string WorldOf(const std::string& missionId) {
    if (const auto mission = ServerModel::Instance().total_mission.Get(missionId)) return mission->world_id;
    const auto mission = Statics::Instance().event_mission.Get(missionId);
    return mission ? mission->world_id : "";
}

template <class Table> StorySoFar StoryBefore(const Table& missions, const std::string& missionId) {
    StorySoFar story;
    bool isReached = false;
    for (const auto& [id, mission] : missions) {
        if (mission->world_id != NameOf(GameConfig::GetWorldInfo())) continue;
        isReached = isReached || id == missionId;
        if (isReached || !mission->CheckCompletedPrevMission(story.missionIds)) {
            story.laterMissionIds.push_back(id);
            continue;
        }
        if constexpr (requires { mission->area; }) story.episode = std::max(mission->area, 1);
        story.missionIds.push_back(id);
        story.scriptNames.insert(story.scriptNames.end(), mission->ScriptNames.begin(), mission->ScriptNames.end());
    }
    return story;
}

Json ResetCalls(const StorySoFar& story) {
    Server& server = Server::Instance();
    Json batch = Json::Array();
    batch.Add(server.structure_reset({}, true));
    batch.Add(server.character_reset({}, true));
    batch.Add(server.mission_reset({}, true));
    if (!story.missionIds.empty()) batch.Add(server.mission_test_clear({}, Text::Join(story.missionIds, ","), true));
    if (ServerModel::Instance().currentEpisode() != story.episode)
        batch.Add(server.wepisode_set({}, story.episode, int(GameConfig::GetWorldInfo()), true));
    return batch;
}

// What the server has dropped goes here too: records are uploaded whole, and would bring their old values back.
// Support's flag is emptied in the same upload as the town. Without its answer the next arrival would else find
// neither.
void RebuildOnDevice(const StorySoFar& story, const ScriptChanges& changes, bool emptiesAdminFlag) {
    ServerModel& model = ServerModel::Instance();
    const auto isOfThisWorld = [](const std::string&, const auto& record) {
        return record->world_id == NameOf(GameConfig::GetWorldInfo());
    };
    model.structure_stat_set.RemoveIf(isOfThisWorld);
    model.character_set.RemoveIf(isOfThisWorld);
    for (const std::string& id : story.laterMissionIds) {
        model.mission_stat_set.Remove(id);
        model.ev_mission_stat_set.Remove(id);
    }

    const OfflineValidationDataManager::OneChange change;
    auto& flags = WorldMapUserFlagDataManager::Instance();
    flags.Parse(true);
    flags.Store();
    Json calls = Json::Array();
    changes.Apply(calls, true);
    if (emptiesAdminFlag) UserFlagExtension::MISSION_UPDATED_BY_ADMIN.Set("");
}

}  // namespace

// The device changes only after the server's answer: the log goes up ahead of every call, so the resets would wipe it.
// And when it can't go up, nothing is reset: it would bring the later missions back.
void MissionScriptEventManager::GotoMissionReady(ResultCallback inCallback, const std::string& inMissionId,
                                                 bool inByAdmin) {
    const auto answer = [inCallback](bool isSuccess) {
        if (inCallback) inCallback(isSuccess);
    };

    const std::string world = WorldOf(inMissionId);
    if (world.empty()) {
        const auto onDeleted = [=](bool) {
            ServerModel::Instance().user_flag_set.Remove(UserFlagExtension::MISSION_UPDATED_BY_ADMIN);
            answer(false);
        };
        Server::Instance().userflag_del(onDeleted,
                                        std::vector<std::string>{UserFlagExtension::MISSION_UPDATED_BY_ADMIN}, false);
        return;
    }
    if (world != NameOf(GameConfig::GetWorldInfo())) return answer(false);  // the flag waits for the player there

    const Statics& statics = Statics::Instance();
    const StorySoFar story = GameConfig::IsEventWorld() ? StoryBefore(statics.event_mission, inMissionId)
                                                        : StoryBefore(statics.mission, inMissionId);
    ScriptChanges changes(inByAdmin);
    for (const auto& [id, structure] : statics.world_structure)
        if (structure->enable_from_start) changes.SetStructure(id, true, structure->default_animation_name);
    for (const std::string& name : story.scriptNames) {
        if (!LoadEventFromPackage(name)) return answer(false);
        changes.Add(*_scriptEvent);
    }

    const auto onReset = [=](bool isSuccess) {
        if (isSuccess) RebuildOnDevice(story, changes, inByAdmin);
        answer(isSuccess);
    };
    UploadOfflineLog([=, isUnasked = Unasked::IsNow()](bool isSuccess) {
        const bool isRejected = ServerModel::Instance().user_id().empty();  // then the game is on its way to the title
        if (!isSuccess || isRejected) return answer(false);
        const Unasked::Answer asBefore(isUnasked);
        Server::Instance().batch(onReset, ResetCalls(story));
    });
}
