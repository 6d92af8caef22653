#pragma once

#include "engine/objects/Object.h"

class Transform;

// Lets birds and butterflies come and go.
// Not built: the flying animals
class FlyingAnimalManager : public Object {
public:
    FlyingAnimalManager(Ref<Transform> /*container*/, Ref<Transform> /*pool*/) {}

    void AdvanceTime(float /*seconds*/) {}
    void Clear() {}
};
