#include "puzzle/stage/FacilityData.h"

#include <algorithm>
#include <utility>

#include "engine/Log.h"
#include "engine/values/Text.h"
#include "puzzle/stage/StageLists.h"

static bool StartsAt(const WarpData& warp, int cell, int edge) {
    return warp.srcIndex == cell && warp.srcDirection == edge;
}
static bool EndsAt(const WarpData& warp, int cell, int edge) {
    return warp.dstIndex == cell && warp.dstDirection == edge;
}

const DroneData* FacilityData::GetDroneBlockDataAt(int cell) const { return StageLists::FindAt(_droneDatas, cell); }

int FacilityData::HasDroneDataByInputType(int blockType) const {
    return int(std::ranges::count(_droneDatas, blockType, &DroneData::blockType));
}

int FacilityData::GetDroneDropItemCountByType(int blockType) const {
    return int(std::ranges::count_if(_droneDatas, [blockType](const DroneData& drone) {
        const std::vector<int>& choice = drone.dropBlockTypes;
        return choice.empty() ? drone.dropBlockType == blockType : std::ranges::count(choice, blockType) > 0;
    }));
}

void FacilityData::SetDroneBlockData(DroneData drone) {
    if (DroneData* known = StageLists::FindAt(_droneDatas, drone.index)) *known = std::move(drone);
    else _droneDatas.push_back(std::move(drone));
}

bool FacilityData::HasWarpData(int cell, int edge) const {
    return StageLists::FindFirst(
        _warpDatas, [=](const WarpData& warp) { return StartsAt(warp, cell, edge) || EndsAt(warp, cell, edge); });
}

void FacilityData::AddWarpData(const WarpData& warp) {
    std::erase_if(_warpDatas, [&](const WarpData& known) {
        return StartsAt(known, warp.srcIndex, warp.srcDirection) || EndsAt(known, warp.dstIndex, warp.dstDirection);
    });
    _warpDatas.push_back(warp);
}

void FacilityData::RemoveWarpData(int cell, int edge) {
    StageLists::RemoveFirst(
        _warpDatas, [=](const WarpData& warp) { return StartsAt(warp, cell, edge) || EndsAt(warp, cell, edge); });
}

int FacilityData::GetDirectionRCReceiver(int cell) const {
    if (const RCReceiverData* receiver = StageLists::FindAt(_rcReceiverDatas, cell)) return receiver->direction;
    Log::Error(Text::Format("Not defined rc-receiver data at {0}", cell));
    return -1;
}

void FacilityData::RemoveDataAt(int cell) {
    StageLists::RemoveAt(_droneDatas, cell);
    StageLists::RemoveAt(_rcReceiverDatas, cell);
}

void FacilityData::DecodeFromCustomData(const Json&) {
    for (DroneData& drone : std::exchange(_droneDatas, {})) SetDroneBlockData(std::move(drone));
    for (const WarpData& warp : std::exchange(_warpDatas, {})) AddWarpData(warp);
}
