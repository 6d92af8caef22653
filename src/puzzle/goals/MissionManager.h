#pragma once

#include <string>
#include <vector>

#include "engine/Single.h"
#include "engine/values/OrderedMap.h"

struct BlockRemovalInfo;

// How the panel shows a goal.
enum class EInGameMissionDisplayType {
    NORMAL,  // shown as "collected / needed"
    ONLY_REMAIN_VALUE,
    DYNAMIC,  // a number that can grow again
};

// The goals of the stage that is being played, and how much of them was collected. A goal is a block type, a floor or
// a hidden object (MissionData.h); baby blocks count together. The panel follows later, when what was collected has
// flown there.
class MissionManager {
public:
    static MissionManager& it() { return Single<MissionManager>(); }

    void Init();  // when the stage file was read
    void Clear();

    // Something was collected. The panel shows it after so many seconds, or after the flight that its kind takes.
    void UpdateMission(int type, float secondsUntilShown = 0);
    void UpdateMissionWithoutFlight(int type);  // of one that is gone, though others of its kind fly
    // For goals that count at once, while the panel follows when they leave the board.
    void UpdateLazyMissionData(int type);
    void AddFloatingMissionType(int type, int count);  // more to collect has appeared

    bool IsMissionItem(int type) const;
    bool IsMissionItemType(int type) const;  // baby blocks don't answer for each other
    bool IsMissionTile(int tileType) const;
    bool IsMissionBlockRemovalInfo(const BlockRemovalInfo& info) const;  // the first block that it removes is a goal
    int HasMissionItemAt(int cell, bool ignoresCompleted) const;  // what its block or its floor counts for, or -1

    int GetCollectItemCount(int type) const;             // -1 for no goal
    int GetRemainItemCount(int type) const;              // -1 for no goal
    OrderedMap<int, int> GetRemainMissionCount() const;  // of all goals
    bool CheckItemAllCollected(int type) const;
    bool CheckMissionCountSynced() const;  // the panel has caught up

    static int ConvertMissionType(int type);  // the goal that baby blocks share
    static EInGameMissionDisplayType GetMissionDisplayType(int type);

    // The stage itself.
    int WorldId() const { return _worldId; }
    void SetWorldId(int id) { _worldId = id; }
    const std::string& StageId() const { return _stageId; }  // "STAGE_12"
    void SetStageId(std::string id);
    int TrimmedStageId() const { return _trimmedStageId; }  // 12; those of rankings have numbers of their own
    bool IsFirstInGameStage() const;                        // the very first one of the game

private:
    int GetItemGoalCount(int type) const;
    bool IsOpen(int goal, bool ignoresCompleted) const;
    void OnShown(int goal);
    void Count(int goal);

    int _worldId = 1;
    std::string _stageId;
    int _trimmedStageId = 0;
    OrderedMap<int, int> _collected;  // by goal, in the order in which they are shown
};
