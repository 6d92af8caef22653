/*
 * Builds a tile set from its JSON node and brings the local ids in it into the id range of the
 * whole map. The constructor reads the plain values first, then the properties by tile, and last
 * the tiles, since ReadTile looks up the properties already stored. Each Tile keeps a pointer to
 * its set, so the set has to stay where it is.
 */
#include "tools/maptool/TileSet.h"

#include <stdexcept>
#include <utility>

#include "core/ExtensionMethod.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"

namespace Tiled {

namespace {

constexpr std::string_view RESOURCES = "../Resources/";

// "#FF00FF"; a text of another form has none.
std::optional<Color> ReadColorKey(std::string_view text) {
    // What passes is '#' and six hex digits, so stoi can neither throw nor exceed 0xFFFFFF.
    // "#FF8000" gives 255, 128 and 0.
    if (text.size() != 7 || text[0] != '#' || text.find_first_not_of("0123456789abcdefABCDEF", 1) != text.npos)
        return std::nullopt;
    const int digits = std::stoi(std::string(text.substr(1)), nullptr, 16);
    return Color{float(digits >> 16), float(digits >> 8 & 255), float(digits & 255), 1};
}

// A number from outside may leave the range of ids.
int IdAfter(int first, int local) { return int(unsigned(first) + unsigned(local)); }
// Negates in unsigned arithmetic, where the lowest int wraps to itself instead of overflowing.
int Opposite(int number) { return int(0u - unsigned(number)); }

}  // namespace

// TileSet is declared before MapTileWidth and so is initialized first: a null tileSet throws
// before its TileWidth is read. Keep that order of the fields.
Tile::Tile(const Tiled::TileSet* tileSet, int id, PropertyCollection properties, std::string spritePath,
           int mapTileWidth)
    : OriginalID(id),
      CurrentID(id),
      TileSet(tileSet ? tileSet : throw std::invalid_argument("tileSet: a tile needs one")),
      Properties(std::move(properties)),
      MapTileWidth(mapTileWidth < 1 ? tileSet->TileWidth : mapTileWidth),
      SpritePath(std::move(spritePath)) {}

TileSet::TileSet(const Json& node)
    : FirstId(node.Has("firstgid") ? node["firstgid"].AsInt() : 1),
      Name(node["name"].AsText()),
      TileWidth(node["tilewidth"].AsInt()),
      TileHeight(node["tileheight"].AsInt()),
      Spacing(node["spacing"].AsInt()),
      Margin(node["margin"].AsInt()),
      TileOffsetX(node["tileoffset"]["x"].AsInt()),
      TileOffsetY(Opposite(node["tileoffset"]["y"].AsInt())),
      Image(node["image"].AsText()),
      ColorKey(ReadColorKey(node["transparentcolor"].View())) {
    // With a FirstId of 101, the local id "4" is stored as 105.
    for (const auto& [id, properties] : node["tileproperties"].Members())
        TileProperties.Set(IdAfter(FirstId, ExtensionMethod::IntValue(id)), ReadProperties(properties));
    for (const auto& [id, entry] : node["tiles"].Members())
        ReadTile(IdAfter(FirstId, ExtensionMethod::IntValue(id)), entry);
}

void TileSet::ReadTile(int id, const Json& entry) {
    // Animations are read before the check for pictures, so sets with one common image have them
    // too.
    if (entry.Has("animation")) {
        TileAnimation& animation = AnimatedTiles[id] = {};
        for (const Json frame : entry["animation"].Items())
            animation.TileFrames.push_back(
                {IdAfter(FirstId, frame["tileid"].AsInt()), float(frame["duration"].AsInt())});
    }
    if (!Image.empty() || !entry.Has("image")) return;
    // An entry whose id came before replaces the earlier tile.
    Tiles.Remove(id);
    Tiles.Add(id, Tile(this, id, TileProperties.Get(id), GetResourcePath(entry["image"].View()), 0));
}

std::string TileSet::GetResourcePath(std::string_view inPath, std::string_view) {
    // A path without the prefix loses just its ".png".
    return Text::Replace(inPath.starts_with(RESOURCES) ? Text::Replace(inPath, RESOURCES, "") : std::string(inPath),
                         ".png", "");
}

}  // namespace Tiled
