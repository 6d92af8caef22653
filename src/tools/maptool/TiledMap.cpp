/*
 * Fills a TiledMap from JSON: sizes first, then the tile sets, then the layers. The sets own the
 * tiles, and _tiles indexes them by id with plain pointers, so the sets must outlive that index.
 * Initialize can be called again, and each call replaces what the last one read.
 */
#include "tools/maptool/TiledMap.h"

#include <stdexcept>

#include "core/GameConfig.h"
#include "engine/files/Files.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"

namespace Tiled {

void TiledMap::Initialize(const std::string& path) {
    const auto text = Files::Read(path);
    if (!text) throw std::runtime_error("There is no map " + path);
    Initialize(Json::Parse(*text));
}

void TiledMap::Initialize(const Json& node) {
    _height = node["height"].AsInt();
    _width = node["width"].AsInt();
    _tileHeight = node["tileheight"].AsInt();
    _tileWidth = node["tilewidth"].AsInt();
    _version = node["version"].AsInt();
    // Checked before GameConfig and the lists change, so a bad size leaves those as they were.
    if (_height <= 0 || _width <= 0 || _tileHeight <= 0 || _tileWidth <= 0)
        throw std::runtime_error(Text::Format("A map can't have {0} x {1} tiles of {2} x {3} pixels", _width, _height,
                                              _tileWidth, _tileHeight));
    GameConfig::WORLD_TILE_COL_COUNT = _width;  // objects are scaled by these
    GameConfig::WORLD_TILE_ROW_COUNT = _height;
    GameConfig::TILE_HEIGHT = _tileHeight;
    GameConfig::TILE_WIDTH = _tileWidth;
    // 100 x 50 cells of 64 x 32 pixels give 3200 and 1600: half the width, but the full height.
    _maxPosition = {float(_width) * float(_tileWidth) * 0.5f, float(_height) * float(_tileHeight)};

    _layers.Clear();
    // Emptied before the sets, because its pointers lead into them.
    _tiles.Clear();
    _tileSets.clear();
    // _tiles is complete by the time a TileLayer is built with this map.
    for (const Json entry : node["tilesets"].Items()) ReadTileSet(entry);
    int depth = 0;
    // A skipped layer uses up its depth too: a tile layer, an unknown one and an object group get
    // 1, skipped and 3.
    for (const Json entry : node["layers"].Items()) ReadLayer(entry, ++depth);
}

void TiledMap::ReadTileSet(const Json& node) {
    // Held by unique_ptr, a set keeps its address when the vector grows, and so do its tiles.
    const TileSet& tileSet = *_tileSets.emplace_back(std::make_unique<TileSet>(node));
    for (const auto& [id, tile] : tileSet.Tiles)
        if (!_tiles.Add(id, &tile)) throw std::runtime_error(Text::Format("Two tiles have the id {0}", id));
}

void TiledMap::ReadLayer(const Json& node, int depth) {
    const std::string_view type = node["type"].View();
    std::unique_ptr<Layer> layer;
    if (type == "tilelayer") layer = std::make_unique<TileLayer>(node, depth, *this);
    else if (type == "objectgroup") layer = std::make_unique<MapObjectLayer>(node, depth, float(_tileHeight));
    else return;
    // Copied, since layer is null after the move and the message still needs the name.
    const std::string name = layer->Name;
    if (!_layers.Add(name, std::move(layer))) throw std::runtime_error("Two layers are named " + name);
}

bool TiledMap::IsTileObject(const Layer& layer) {
    for (const char* name : {kAREA, kBUILDING, kBUILDING_SIZE, kDEFAULT})
        if (layer.Name == name) return false;
    return dynamic_cast<const TileLayer*>(&layer) != nullptr;
}

}  // namespace Tiled
