#pragma once

#include <array>
#include <optional>

#include "engine/objects/Object.h"
#include "world/animals/AnimalContainer.h"
#include "world/animals/EFlyingAnimal.h"

class FlyingAnimal;

// Puts birds and butterflies on the landing points that the map has when it boots, and moves them in every frame. One
// point of a kind always stays free, and an animal that leaves is not replaced.
class FlyingAnimalManager : public Object {
public:
    FlyingAnimalManager(Ref<Transform> container, Ref<Transform> poolContainer);

    void AdvanceTime(float seconds);
    void Release(FlyingAnimal& animal);
    void Clear();

private:
    std::array<std::optional<AnimalContainer<FlyingAnimal>>, 3> _pools;  // by EFlyingAnimalType
};
