#pragma once

// How the tiles of the world map lie on the screen.
class IsoConfig {
public:
    static constexpr int TILE_WIDTH = 68;
    static constexpr float SNAP_SIZE_ON_ISO = TILE_WIDTH / 1.4142135f;  // one step from tile to tile, in the world
};
