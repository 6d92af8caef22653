#pragma once

#include <memory>
#include <vector>

#include "puzzle/InGameControllerBaseMono.h"

class Block;
class DroneController;
class WarpController;
class WaterwayController;

// The board's facilities: warps, drones and waterways. A stage without them has none of their controllers.
class InGameFacilityController : public InGameControllerBaseMono {
public:
    InGameFacilityController();
    ~InGameFacilityController() override;

    void Init() override;
    void PostInit() override;
    void Clear() override;

    DroneController* Drone() const { return _droneController.get(); }
    WarpController* Warp() const { return _warpController.get(); }
    WaterwayController* Waterway() const { return _waterwayController.get(); }

    // The water flows once a turn. True when something moves: the turn goes on when that has come to rest.
    bool Process();
    void OnFacilityWorked(const std::vector<int>& updatedCells);

    // The board waits for flowing water, for water that comes or goes with the rain, and for drones.
    bool CheckStable() const;
    bool IsStableAt(int cell) const;
    bool CheckTouchable() const;

    // Directions are the four edges of a cell.
    bool HasSrcWarpAt(int cell, int direction) const;
    bool HasDstWarpAt(int index, int originCell) const;
    bool CheckWarpToSlide(int cell, int direction) const;  // its exit is free
    bool IsMovingToSrcWarp(int from, int to) const;

    // Cells into which a warp feeds blocks.
    bool IsWarpCradleIndex(int cell) const;
    int GetSrcWarpIndexByDstCradleIndex(int cell) const;
    Ref<Block> GetBlockOnSrcWarp(int cell) const;

private:
    std::unique_ptr<WaterwayController> _waterwayController;
    std::unique_ptr<DroneController> _droneController;
    std::unique_ptr<WarpController> _warpController;
    int _lastTurnProcessed = 0;  // the player's moves when the water flowed last
};
