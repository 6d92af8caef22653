/*
 * Reads the layers of a Tiled map from JSON. The base class takes what all layers share; a tile
 * layer then fills Data through the reader that fits its encoding, and builds the world's grid
 * from it last. An object layer scales its objects into cells and sorts them by name. Cells that
 * the readers for CSV and lists find go through SetCell, which guards the upper bound.
 */
#include "tools/maptool/Layer.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

#include "engine/files/Compression.h"
#include "engine/files/Crypto.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "tools/maptool/TiledMap.h"

namespace Tiled {

// A layer that doesn't mention visibility or opacity is visible and fully opaque.
Layer::Layer(const Json& node, int depth)
    : Name(node["name"].AsText()),
      Width(node["width"].AsInt()),
      Height(node["height"].AsInt()),
      LayerDepth(depth),
      Visible(!node.Has("visible") || node["visible"].AsBool()),
      Opacity(node.Has("opacity") ? node["opacity"].AsFloat() : 1) {
    if (Name.empty()) Name = "Layer";
    if (node.Has("properties")) Properties = ReadProperties(node["properties"]);
}

// Keeps a pointer to the map, which must therefore outlive the layer and stay in its place.
TileLayer::TileLayer(const Json& node, int depth, const TiledMap& map) : Layer(node, depth), BaseMap(&map) {
    // Multiplied in 64 bits: 65536 x 65536 would not fit an int. The signs are checked one by one,
    // since -2 x -3 gives a harmless-looking 6.
    const std::int64_t cells = std::int64_t(Width) * Height;
    if (Width < 0 || Height < 0 || cells > MAX_CELLS)
        throw std::runtime_error(Text::Format("No layer can have {0} x {1} cells", Width, Height));
    // Sets all cells to 0. ReadBase64 needs that because it ORs bytes into them, and ReadCsv
    // because it may leave some out.
    Data.resize(size_t(cells));

    const std::string encoding = node["encoding"].AsText();
    if (!node.Has("encoding")) ReadList(node["data"]);
    else if (encoding == "base64") ReadBase64(node);
    else if (encoding == "csv") ReadCsv(node["data"].View());
    else throw std::runtime_error("Unknown encoding: " + encoding);
    BuildGrid();
}

// Bytes after the last cell don't count. A packed layer can't unpack to more than the largest one has.
void TileLayer::ReadBase64(const Json& node) {
    static constexpr size_t MOST_BYTES = MAX_CELLS * sizeof(unsigned);
    const size_t size = Data.size() * sizeof(unsigned);
    const std::string compression = node["compression"].AsText();
    auto bytes = Crypto::FromBase64(node["data"].View());
    if (node.Has("compression")) {
        if (compression != "gzip" && compression != "zlib")
            throw std::runtime_error("Unknown compression: " + compression);
        const auto unpack = compression == "gzip" ? Compression::FromGzip : Compression::FromZlib;
        if (bytes) bytes = unpack(*bytes, MOST_BYTES);
    }
    // Catches a failure of either step, decoding or unpacking, as well as too few bytes for the
    // loop below.
    if (!bytes || bytes->size() < size) throw std::runtime_error("The cells are damaged, or there are too few of them");
    // Four bytes make a cell, the lowest first: 1, 2, 0, 0 give 1 + 2 * 256 = 513. The cast to
    // unsigned char keeps bytes from 128 up from turning negative.
    for (size_t i = 0; i < Data.size(); ++i)
        for (size_t byte = 0; byte < 4; ++byte) Data[i] |= unsigned((unsigned char)(*bytes)[4 * i + byte]) << 8 * byte;
}

void TileLayer::ReadCsv(std::string_view text) {
    std::int64_t line = 0;
    // A line that ends in "\r\n" leaves an empty row behind, which is skipped and not counted.
    for (const std::string& row : Text::Split(Text::Replace(text, "\r", "\n"), '\n')) {
        if (row.empty()) continue;
        // Each row starts at its own multiple of Width, so a short one leaves zeros and doesn't
        // shift those after it. With a width of 4 the third row starts at 8.
        std::int64_t place = line++ * Width;
        for (const std::string& piece : Text::Split(row, ',')) {
            // An empty piece takes up no cell, such as the one after a comma that ends a row.
            if (piece.empty()) continue;
            const std::string_view digits = Text::Trim(piece);
            unsigned value = 0;
            const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
            // The whole piece must be a number: "12x" stops before its end, and a number too large
            // for unsigned gives an error.
            if (error != std::errc() || end != digits.data() + digits.size())
                throw std::runtime_error(Text::Format("\"{0}\" is no cell", piece));
            SetCell(place++, value);
        }
    }
}

void TileLayer::ReadList(const Json& data) {
    std::int64_t place = 0;
    for (const Json value : data.Items()) SetCell(place++, unsigned(value.AsLong()));
    // Only too few can be noticed here; SetCell has already thrown if there were too many.
    if (place != std::int64_t(Data.size())) throw std::runtime_error("Not enough tile nodes to fill data");
}

void TileLayer::SetCell(std::int64_t place, unsigned value) {
    // Only the upper bound is checked: the readers count up from 0.
    if (place >= std::int64_t(Data.size()))
        throw std::runtime_error(Text::Format("There are more cells than {0} x {1}", Width, Height));
    Data[size_t(place)] = value;
}

// Looks tiles up in the map, so the map must have its tiles before it makes a layer.
void TileLayer::BuildGrid() {
    Tiles = TileGrid(Height, Width);
    for (int x = 0; x < Width; ++x)
        for (int y = 0; y < Height; ++y) {
            const unsigned raw = Data[size_t(y) * size_t(Width) + size_t(x)];
            // The raw number also says how the tile is flipped; IdOf leaves the id alone. A cell
            // whose id the map doesn't know stays empty.
            const Tile* const* known = BaseMap->Tiles().Find(int(SpriteEffects::IdOf(raw)));
            if (!known) continue;
            // A copy, because the flips belong to this cell and must not change the map's own
            // tile.
            Tile tile = **known;
            tile.SpriteEffects = SpriteEffects::Of(raw);
            // In a file of 4 x 3 cells, the first one, x 0 and y 0, goes to (2, 3), and the last
            // one, x 3 and y 2, to (0, 0). That is why the grid is made with Height as its width.
            Tiles.Set(Height - 1 - y, Width - 1 - x, tile);
            if (std::ranges::count(LayerTileSets, tile.TileSet) == 0) LayerTileSets.push_back(tile.TileSet);
        }
}

// Objects are measured in tile heights both ways.
MapObjectLayer::MapObjectLayer(const Json& node, int depth, float tileHeight) : Layer(node, depth) {
    for (const Json entry : node["objects"].Items()) {
        // The object keeps a pointer to this layer, which must stay in its place for as long as
        // that pointer is used.
        MapObject object(entry, *this);
        object.ScaleObject(tileHeight, tileHeight);
        NamedObjects[object.Name].push_back(std::move(object));
    }
}

}  // namespace Tiled
