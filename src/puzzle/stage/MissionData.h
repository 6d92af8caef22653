#pragma once

#include <vector>

#include "engine/values/Fields.h"

// The goals of a stage: what the player collects, and how many of each. A goal below 10000 is a block type; floors,
// hidden objects and obstacles have their own type plus a delta.
class MissionData {
public:
    static constexpr int TYPE_BOARD_TILE_DELTA = 10'000;
    static constexpr int TYPE_HIDDEN_OBJ_DELTA = 100'000;
    static constexpr int TYPE_OBSTACLE_DELTA = 1'000'000;

    const std::vector<int>& MissionTypes() const { return _missionTypes; }  // in the order in which they are shown
    bool IsMissionType(int type) const;        // any of the baby blocks answers for the first one
    int GetCount(int type) const;              // -1, with a line in the log, for what is no goal
    void SetCollectItem(int type, int count);  // below 1 it is no goal any more
    void RemoveCollectingItem(int type);

    // Blocks that come in while fewer than so many of their type are on the board.
    const OrderedMap<int, int>& MaxBlockCount() const { return _maxBlockCount; }
    int GetMaxBlockCount(int type) const { return _maxBlockCount.Get(type); }
    void SetMaxBlockCount(int type, int count);  // 0 ends the limit

    void Describe(Fields& field) { field("type", _missionTypes); }
    void DecodeFromCustomData(const Json& json);
    void EncodeToCustomData(Json& json) const;

private:
    std::vector<int> _missionTypes;
    OrderedMap<int, int> _counts;         // by goal
    OrderedMap<int, int> _maxBlockCount;  // by block type
};
