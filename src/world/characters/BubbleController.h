#pragma once

#include "engine/objects/Object.h"

// Keeps the bubbles over the characters and objects of the world map.
// Not built: the bubbles
class BubbleController : public Object {
public:
    void Clear() {}
};
