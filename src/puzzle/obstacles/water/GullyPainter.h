#pragma once

#include <vector>

#include "engine/objects/Object.h"

class BoardTile;

// Draws gullies, dry or full of water.
// Not built: gullies
class GullyPainter {
public:
    void Init(const std::vector<Ref<BoardTile>>& /*tiles*/) {}
    void Clear() {}
};
