#pragma once

#include "engine/objects/Object.h"

// Lets the animals of the ground appear now and then.
// Not built: the walking animals
class WalkingAnimalManager : public Object {
public:
    void Clear() {}
};
