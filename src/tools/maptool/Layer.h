#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "tools/maptool/MapObject.h"
#include "tools/maptool/TileSet.h"

namespace Tiled {

class TiledMap;

class Layer {
public:
    Layer(const Json& node, int depth);
    virtual ~Layer() = default;

    std::string Name;
    int Width, Height;  // cells
    int LayerDepth;     // its place among all layers of the file, from 1
    bool Visible;
    float Opacity;
    std::optional<PropertyCollection> Properties;
};

// The tiles of the world's cells. None where a cell is empty.
class TileGrid {
public:
    TileGrid() = default;
    TileGrid(int width, int height) : Width(width), Height(height), _tiles(size_t(width) * size_t(height)) {}

    const Tile* At(int x, int y) const { return _tiles.at(PlaceOf(x, y)).get(); }
    void Set(int x, int y, const Tile& tile) { _tiles.at(PlaceOf(x, y)) = std::make_unique<Tile>(tile); }

    int Width = 0, Height = 0;

private:
    size_t PlaceOf(int x, int y) const { return size_t(y) * size_t(Width) + size_t(x); }

    std::vector<std::unique_ptr<Tile>> _tiles;
};

class TileLayer : public Layer {
public:
    static constexpr std::int64_t MAX_CELLS = 1 << 22;  // far more than any world has

    // What can't be read throws std::runtime_error.
    TileLayer(const Json& node, int depth, const TiledMap& map);

    std::vector<unsigned> Data;  // the numbers of the file's cells, row by row
    TileGrid Tiles;              // the same map as the world has it: turned by half a turn, and transposed
    const TiledMap* BaseMap;
    std::vector<const TileSet*> LayerTileSets;  // those that it uses, in the order of their first use

private:
    void ReadBase64(const Json& node);
    void ReadCsv(std::string_view text);
    void ReadList(const Json& data);
    void SetCell(std::int64_t place, unsigned value);
    void BuildGrid();
};

class MapObjectLayer : public Layer {
public:
    MapObjectLayer(const Json& node, int depth, float tileHeight);

    OrderedMap<std::string, std::vector<MapObject>> NamedObjects;  // those of one name in the file's order
};

}  // namespace Tiled
