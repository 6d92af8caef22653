#pragma once

#include "puzzle/InGameControllerBaseMono.h"

class Block;
class DroneController;
class WarpController;
class WaterwayController;

// The board's facilities: warps, drones and waterways. A stage without them has none of their controllers.
// Not built: warps, drones and waterways
class InGameFacilityController : public InGameControllerBaseMono {
public:
    DroneController* Drone() const { return nullptr; }
    WarpController* Warp() const { return nullptr; }
    WaterwayController* Waterway() const { return nullptr; }

    // The water flows once a turn. True when something moves: the turn goes on when that has come to rest.
    bool Process() { return false; }
    bool CheckStable() const { return true; }
    bool IsStableAt(int /*cell*/) const { return true; }
    bool CheckTouchable() const { return true; }

    // Directions are the four edges of a cell.
    bool HasSrcWarpAt(int /*cell*/, int /*direction*/) const { return false; }
    bool HasDstWarpAt(int /*index*/, int /*originCell*/) const { return false; }
    bool CheckWarpToSlide(int /*cell*/, int /*direction*/) const { return false; }  // its exit is free
    bool IsMovingToSrcWarp(int /*from*/, int /*to*/) const { return false; }

    // Cells into which a warp feeds blocks.
    bool IsWarpCradleIndex(int /*cell*/) const { return false; }
    int GetSrcWarpIndexByDstCradleIndex(int /*cell*/) const { return -1; }
    Ref<Block> GetBlockOnSrcWarp(int /*cell*/) const { return nullptr; }
};
