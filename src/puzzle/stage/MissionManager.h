#pragma once

#include <string>

#include "engine/OrderedMap.h"

struct BlockRemovalInfo;

// The goals of the stage that is being played, and how much of them was collected.
class MissionManager {
public:
    static MissionManager& it() {
        static MissionManager manager;
        return manager;
    }

    void Init();
    void Clear();

    // A block type, or another goal (MissionData.h).
    bool IsMissionItem(int type) const;
    bool IsMissionItemType(int type) const;                  // baby blocks don't answer for each other
    int HasMissionItemAt(int cell, bool ignoresCompleted) const;           // what its block or its floor counts for, or -1
    bool IsMissionBlockRemovalInfo(const BlockRemovalInfo& info) const;    // the first block that it removes is a goal
    int GetRemainItemCount(int type) const;                  // -1 for no goal
    bool CheckItemAllCollected(int type) const;

    void UpdateMission(int type, float secondsUntilShown);   // one was collected
    void AddFloatingMissionType(int /*type*/, int /*count*/) {}
    bool CheckMissionCountSynced() const { return true; }    // the panel has caught up

    // The stage itself.
    int WorldId() const { return _worldId; }
    void SetWorldId(int id) { _worldId = id; }
    const std::string& StageId() const { return _stageId; }  // "STAGE_12"
    void SetStageId(std::string id);
    int TrimmedStageId() const { return _trimmedStageId; }   // 12
    bool IsFirstInGameStage() const;                         // the very first one of the game

private:
    int _worldId = 1;
    std::string _stageId;
    int _trimmedStageId = 0;
    OrderedMap<int, int> _collected;                         // by goal
};
