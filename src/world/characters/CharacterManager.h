#pragma once

#include "engine/objects/Object.h"

// Keeps the characters of the world map.
// Not built: the characters
class CharacterManager : public Object {
public:
    void Clear() {}
};
