#pragma once

// A tile of the world map.
struct TileIndexer {
    int x = 0, y = 0;
    bool operator==(const TileIndexer&) const = default;
};
