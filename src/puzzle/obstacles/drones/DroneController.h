#pragma once

#include "engine/objects/Object.h"

class Block;
class DroneObject;

// The drones of a stage: each collects blocks of one type, flies off and drops something.
// Not built: drones
class DroneController {
public:
    void Init() {}
    void Clear() {}

    // One that still collects the type.
    Ref<DroneObject> GetDroneByBlockType(int /*blockType*/) const { return nullptr; }
    bool Update(Block& /*block*/) { return false; }  // true when a drone takes the block
    void UpdateCreatingSpecalBlock(int /*blockType*/) {}

    bool HasFlyingDrone() const { return false; }
    bool IsFlyingDroneTarget(int /*cell*/) const { return false; }
    bool IsDronePuttingDownAt(int /*cell*/) const { return false; }
    bool CheckTouchable() const { return true; }
};
