#pragma once

#include "engine/objects/Object.h"

// Lets birds and butterflies come and go.
// Not built: the flying animals
class FlyingAnimalManager : public Object {
public:
    void Clear() {}
};
