#pragma once

#include <memory>
#include <string>
#include <vector>

#include "tools/maptool/Layer.h"

namespace Tiled {

// A world map as its artists draw it: tile sets, layers of tiles and layers of objects, in the map editor's JSON form.
// tools/maps --json writes the game's own maps so.
//
//   TiledMap map;
//   map.Initialize(Json::Parse(text));
//   if (const MapObjectLayer* buildings = map.BuildingLayer()) ...
class TiledMap {
public:
    static constexpr const char *kDEFAULT = "Default", *kBUILDING = "building", *kBUILDING_SIZE = "building size",
                                *kAREA = "Area", *kCHARACTER_POSITION = "CharacterPosition";

    // Also enters the size of the world and of its tiles into GameConfig. A mistake in the file ends the reading with
    // a std::exception that names it, and what was read before stays.
    void Initialize(const Json& node);
    void Initialize(const std::string& path);

    int Height() const { return _height; }  // cells
    int Width() const { return _width; }
    int TileHeight() const { return _tileHeight; }  // pixels
    int TileWidth() const { return _tileWidth; }
    int Version() const { return _version; }
    Vector2 MaxPosition() const { return _maxPosition; }

    const OrderedMap<std::string, std::unique_ptr<Layer>>& LayerList() const { return _layers; }
    const std::vector<std::unique_ptr<TileSet>>& TileSetList() const { return _tileSets; }
    const OrderedMap<int, const Tile*>& Tiles() const { return _tiles; }  // of all tile sets

    // Null when the map has no such layer, or one of another kind.
    TileLayer* DefaultTileLayer() const { return Find<TileLayer>(kDEFAULT); }
    MapObjectLayer* BuildingLayer() const { return Find<MapObjectLayer>(kBUILDING); }
    MapObjectLayer* SizeLayer() const { return Find<MapObjectLayer>(kBUILDING_SIZE); }
    MapObjectLayer* AreaLayer() const { return Find<MapObjectLayer>(kAREA); }
    MapObjectLayer* CharPosLayer() const { return Find<MapObjectLayer>(kCHARACTER_POSITION); }

    static bool IsTileObject(const Layer& layer);  // it shows a building or a cover, and nothing else

private:
    template <class Kind> Kind* Find(const char* name) const {
        const auto* layer = _layers.Find(name);
        return layer ? dynamic_cast<Kind*>(layer->get()) : nullptr;
    }
    void ReadTileSet(const Json& node);
    void ReadLayer(const Json& node, int depth);

    int _height = 0, _width = 0, _tileHeight = 0, _tileWidth = 0, _version = 0;
    Vector2 _maxPosition;
    std::vector<std::unique_ptr<TileSet>> _tileSets;
    OrderedMap<int, const Tile*> _tiles;
    OrderedMap<std::string, std::unique_ptr<Layer>> _layers;
};

}  // namespace Tiled
