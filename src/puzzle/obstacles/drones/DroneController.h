#pragma once

#include <vector>

#include "engine/objects/Object.h"

class Block;
class DroneObject;

// The drones of a stage. Each collects the removed blocks of one type; when it has enough it flies to a cell, drops
// something there, and leaves.
class DroneController {
public:
    void Init() {}
    void Clear();

    void AddDroneObject(Ref<DroneObject> drone) { _drones.push_back(drone); }
    void RemoveDroneObject(Ref<DroneObject> drone) { std::erase(_drones, drone); }

    Ref<DroneObject> GetDroneByBlockType(int blockType) const;  // the next one that still collects the type
    bool Update(Block& block);                                  // for a removed block: true when a drone takes it
    void UpdateCreatingSpecalBlock(int blockType);              // the block that became a special one counts too

    bool HasFlyingDrone() const;  // from when it is full until its item has landed
    bool IsFlyingDroneTarget(int cell) const;
    bool IsDronePuttingDownAt(int cell) const;
    bool CheckTouchable() const;

private:
    template <class Rule> bool AnyDrone(Rule rule) const;

    std::vector<Ref<DroneObject>> _drones;
    std::vector<Ref<Block>> _flyingBlocks;  // on their way into a drone
};
