/*
 * Keeps the goals of a stage in an ordered list of types and a map of counts, which the setters
 * change together. Limits on blocks live in a map of their own. In a file both are parallel lists,
 * so reading and writing pair them by position.
 */
#include "puzzle/stage/MissionData.h"

#include <algorithm>
#include <stdexcept>

#include "engine/Log.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/EBlockType.h"

bool MissionData::IsMissionType(int type) const {
    if (EBlockTypeUtil::IsBabyBlock(type)) type = EBlockType::BABY_BLOCK_START;
    return std::ranges::find(_missionTypes, type) != _missionTypes.end();
}

int MissionData::GetCount(int type) const {
    if (const int* count = _counts.Find(type)) return *count;
    Log::Error("mission type error");
    return -1;
}

void MissionData::SetCollectItem(int type, int count) {
    if (count < 1) return RemoveCollectingItem(type);
    // A goal that is known keeps its place in the shown order; only its count changes.
    if (!_counts.Has(type)) _missionTypes.push_back(type);
    _counts.Set(type, count);
}

void MissionData::RemoveCollectingItem(int type) {
    std::erase(_missionTypes, type);
    _counts.Remove(type);
}

void MissionData::SetMaxBlockCount(int type, int count) {
    // A negative count is stored only over a limit that exists already; for other types it is
    // ignored.
    if (count == 0) _maxBlockCount.Remove(type);
    else if (count > 0 || _maxBlockCount.Has(type)) _maxBlockCount.Set(type, count);
}

// Goals and limits are each kept as two lists side by side.
void MissionData::DecodeFromCustomData(const Json& json) {
    // Needs _missionTypes filled from the file beforehand: types 5, 8 with counts 10, 20 give 5
    // the count 10 and 8 the count 20.
    for (int i = 0; i < int(_missionTypes.size()); ++i) _counts.Set(_missionTypes[size_t(i)], json["count"][i].AsInt());

    const Json types = json["trigger_type"], limits = json["trigger_max_count"];
    for (int i = 0; limits && i < types.Count(); ++i)
        if (!_maxBlockCount.Add(types[i].AsInt(), limits[i].AsInt()))
            throw std::runtime_error(Text::Format("it limits the blocks {0} twice", types[i].AsInt()));
}

void MissionData::EncodeToCustomData(Json& json) const {
    Json counts = Json::Array(), types = Json::Array(), limits = Json::Array();
    for (const int type : _missionTypes) counts.Add(_counts.Get(type));
    for (const auto& [type, limit] : _maxBlockCount) {
        types.Add(type);
        limits.Add(limit);
    }
    json.Set("count", counts);
    if (_maxBlockCount.IsEmpty()) return;
    json.Set("trigger_type", types);
    json.Set("trigger_max_count", limits);
}
