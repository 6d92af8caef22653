#pragma once

#include <memory>
#include <string>
#include <vector>

#include "tools/maptool/Layer.h"

namespace Tiled {

// A world map as its artists draw it: tile sets, layers of tiles and layers of objects, in the map editor's JSON form.
// tools/maps --json writes the game's own maps so. One of these reads one file:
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
    TileLayer* DefaultTileLayer() { return Find(_defaultTileLayer, kDEFAULT); }
    MapObjectLayer* BuildingLayer() { return Find(_buildingLayer, kBUILDING); }
    MapObjectLayer* SizeLayer() { return Find(_sizeLayer, kBUILDING_SIZE); }
    MapObjectLayer* AreaLayer() { return Find(_areaLayer, kAREA); }
    MapObjectLayer* CharPosLayer() { return Find(_charPosLayer, kCHARACTER_POSITION); }

    static bool IsTileObject(const Layer& layer);  // it shows a building or a cover, and nothing else

private:
    template <class Kind> Kind* Find(Kind*& found, const char* name) const {
        const auto* layer = found ? nullptr : _layers.Find(name);
        return layer ? found = dynamic_cast<Kind*>(layer->get()) : found;
    }
    void ReadTileSet(const Json& node);
    void ReadLayer(const Json& node, int depth);

    std::string _path;
    int _height = 0, _width = 0, _tileHeight = 0, _tileWidth = 0, _version = 0;
    Vector2 _maxPosition;
    std::vector<std::unique_ptr<TileSet>> _tileSets;
    OrderedMap<int, const Tile*> _tiles;
    OrderedMap<std::string, std::unique_ptr<Layer>> _layers;

    TileLayer* _defaultTileLayer = nullptr;
    MapObjectLayer *_buildingLayer = nullptr, *_sizeLayer = nullptr, *_areaLayer = nullptr, *_charPosLayer = nullptr;
};

}  // namespace Tiled
