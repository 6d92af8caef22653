#pragma once

#include <functional>
#include <vector>

#include "engine/objects/Object.h"

class BoardTile;
class WaterWayTile;

// Draws waterways, by the tiles of the board. Those that depend on rain are dry without it.
class WaterwayPainter {
public:
    using Callback = std::function<void()>;

    void Init(const std::vector<Ref<BoardTile>>& boardTiles);
    void Clear();

    // Water and leaves come or go, as the weather is now.
    void DrawWaterway(Callback onDrawn);

private:
    std::vector<Ref<WaterWayTile>> _waterWayTiles;
};
