#pragma once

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
    int TrimmedStageId() const { return 1; }

private:
    OrderedMap<int, int> _collected;                         // by goal
};
