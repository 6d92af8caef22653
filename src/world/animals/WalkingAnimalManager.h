#pragma once

#include <vector>

#include "engine/objects/Object.h"
#include "world/animals/AnimalContainer.h"
#include "world/animals/EWalkingAnimal.h"

class MapData;
class WalkingAnimal;

// Every few seconds lets one of the map's kinds of animal appear at one of its places, unless one of that kind is out.
// A kind that is picked while all its places lie in closed areas doesn't come until the map boots again.
class WalkingAnimalManager : public Object {
public:
    WalkingAnimalManager(Ref<Transform> container, Ref<Transform> poolContainer, Ref<MapData> data);

    void AdvanceTime(float seconds);
    void Release(WalkingAnimal& animal);
    void Clear() { _animalPool.clear(); }

private:
    static constexpr int ACTIVE_COUNT = 1;                        // of a kind
    static constexpr float SHORTEST_WAIT = 7, LONGEST_WAIT = 12;  // seconds

    struct Kind {
        EWalkingAnimalType type;
        AnimalContainer<WalkingAnimal> animals;
    };

    void Load(EWalkingAnimalType type, Ref<Transform> container);

    std::vector<Kind> _animalPool;  // in the order of the map file
    float _timeSinceLastAppearance = 0, _idleTime = 0;
};
