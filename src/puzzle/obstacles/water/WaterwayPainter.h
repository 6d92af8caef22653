#pragma once

#include <vector>

#include "engine/objects/Object.h"

class BoardTile;

// Draws waterways, by the tiles of the board.
// Not built: water on the board
class WaterwayPainter {
public:
    void Init(const std::vector<Ref<BoardTile>>& /*tiles*/) {}
    void Clear() {}
};
