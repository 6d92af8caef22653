#pragma once

#include <vector>

#include "engine/values/Fields.h"
#include "puzzle/obstacles/drones/DroneData.h"
#include "puzzle/obstacles/remotecontrol/RCReceiverData.h"
#include "puzzle/obstacles/warps/WarpData.h"

// The drones, warps and remote-control receivers of a stage.
class FacilityData {
public:
    // One for each cell.
    const std::vector<DroneData>& DroneDatas() const { return _droneDatas; }
    bool HasDroneData() const { return !_droneDatas.empty(); }
    const DroneData* GetDroneBlockDataAt(int cell) const;
    int HasDroneDataByInputType(int blockType) const;  // how many drones collect it
    bool HasDroneDataByOutputType(int blockType) const { return GetDroneDropItemCountByType(blockType) > 0; }
    int GetDroneDropItemCountByType(int blockType) const;  // how many drones may drop it
    void SetDroneBlockData(DroneData drone);

    // No two share an entrance or an exit; a new one takes the place of the old. Edges are EDirection4.
    const std::vector<WarpData>& WarpDatas() const { return _warpDatas; }
    bool HasWarpData() const { return !_warpDatas.empty(); }
    bool HasWarpData(int cell, int edge) const;  // an entrance or an exit
    void AddWarpData(const WarpData& warp);
    void RemoveWarpData(int cell, int edge);

    const std::vector<RCReceiverData>& RCReceiverDatas() const { return _rcReceiverDatas; }
    int GetDirectionRCReceiver(int cell) const;  // -1, with a line in the log, without a receiver
    void AddRCReceiverData(const RCReceiverData& receiver) { _rcReceiverDatas.push_back(receiver); }

    void RemoveDataAt(int cell);  // its drone and its receiver

    void Describe(Fields& field) {
        field("drone_data", _droneDatas, Fields::UNLESS_EMPTY);
        field("warp_data", _warpDatas, Fields::UNLESS_EMPTY);
        field("rc_sender_data", _rcReceiverDatas, Fields::UNLESS_EMPTY);
    }
    void DecodeFromCustomData(const Json& json);

private:
    std::vector<DroneData> _droneDatas;
    std::vector<WarpData> _warpDatas;
    std::vector<RCReceiverData> _rcReceiverDatas;
};
