#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "tools/maptool/Property.h"

namespace Tiled {

class TileSet;

// A picture that cells show. Those on the grid are copies with effects of their own.
struct Tile {
    // A width below 1 takes that of the tile set. Throws std::invalid_argument without a tile set.
    Tile(const Tiled::TileSet* tileSet, int id, PropertyCollection properties, std::string spritePath,
         int mapTileWidth);

    int OriginalID, CurrentID;  // among all tile sets of the map
    const Tiled::TileSet* TileSet;
    PropertyCollection Properties;
    ::Color Color;
    Tiled::SpriteEffects SpriteEffects;
    int MapTileWidth;
    std::string SpritePath;  // as the resources name it
};

struct TileFrame {
    int TileID;  // among all tile sets of the map
    float Duration;
};
struct TileAnimation {
    std::vector<TileFrame> TileFrames;
};

// A group of tiles of a map. Maps are keyed by the ids that tiles have in the whole map.
class TileSet {
public:
    explicit TileSet(const Json& node);
    TileSet(const TileSet&) = delete;  // its tiles point to it

    // "../Resources/maps/grass.png" is "maps/grass".
    static std::string GetResourcePath(std::string_view inPath, std::string_view mapPath = {});

    int FirstId = 1;
    std::string Name;
    int TileWidth = 0, TileHeight = 0, Spacing = 0, Margin = 0, TileOffsetX = 0, TileOffsetY = 0;
    std::string Image;              // of all its tiles; without it each tile has a picture of its own
    std::optional<Color> ColorKey;  // channels of 0 to 255, with alpha 1
    OrderedMap<int, Tile> Tiles;    // those with pictures of their own
    OrderedMap<int, PropertyCollection> TileProperties;
    OrderedMap<int, TileAnimation> AnimatedTiles;

private:
    void ReadTile(int id, const Json& entry);
};

}  // namespace Tiled
