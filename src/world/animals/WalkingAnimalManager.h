#pragma once

#include "engine/objects/Object.h"

class MapData;
class Transform;

// Lets the animals of the ground appear now and then.
// Not built: the walking animals
class WalkingAnimalManager : public Object {
public:
    WalkingAnimalManager(Ref<Transform> /*container*/, Ref<Transform> /*pool*/, Ref<MapData> /*map*/) {}

    void AdvanceTime(float /*seconds*/) {}
    void Clear() {}
};
