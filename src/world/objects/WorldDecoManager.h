#pragma once

#include "engine/objects/Object.h"

// Keeps the figures and effects that the story puts on the map.
// Not built: the decorations
class WorldDecoManager : public Object {
public:
    void Clear() {}
};
