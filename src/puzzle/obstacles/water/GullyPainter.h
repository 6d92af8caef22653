#pragma once

#include <functional>
#include <vector>

#include "engine/objects/Object.h"

class BoardTile;
class GullyTile;

// Draws gullies, dry or full of water. One that starts with water keeps it in all weathers.
class GullyPainter {
public:
    using Callback = std::function<void()>;

    void Init(const std::vector<Ref<BoardTile>>& boardTiles);
    void Clear();

    // The others fill or dry out, as the weather is now: their floor, their picture and their leaves.
    void FillGully(Callback onFilled);

private:
    void UpdateGully(int cell, bool isRaining, const Callback& onUpdated);

    std::vector<Ref<GullyTile>> _gullyTiles;  // by cell
};
