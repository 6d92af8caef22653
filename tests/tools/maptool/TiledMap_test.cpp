/*
 * Reads maps in the JSON form of the Tiled editor and checks the tiles, tile sets and objects that
 * come of them. MapWith supplies the frame with one tile set, and each test adds its own layers.
 * The grid is turned against the source: the cell in column c and row r of this 3 x 2 map ends at
 * (1 - r, 2 - c), and objects are turned in the same way. Faulty layers must end in an exception
 * whose message names the fault. Loading also changes GameConfig, which the fixture puts back.
 */
#include "tools/maptool/TiledMap.h"

#include <gmock/gmock.h>

#include "Headless.h"
#include "core/GameConfig.h"
#include "engine/files/Compression.h"
#include "engine/files/Crypto.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"

using namespace Tiled;

namespace {

class TiledMaps : public Headless {
protected:
    ~TiledMaps() override {
        GameConfig::WORLD_TILE_ROW_COUNT = GameConfig::WORLD_TILE_COL_COUNT = 50;
        GameConfig::TILE_WIDTH = GameConfig::TILE_HEIGHT = 68;
    }

    // A map of 3 x 2 cells of 20 x 10 pixels, with two tiles: 5 and 6.
    static Json MapWith(const std::string& layers) {
        // Inside a tile set the tiles count from zero, and firstgid is added for the map: 0
        // becomes 5 and 1 becomes 6.
        return Json::Parse(R"({"width": 3, "height": 2, "tilewidth": 20, "tileheight": 10, "version": 1, "tilesets": [
            {"firstgid": 5, "name": "ground", "tilewidth": 20, "tileheight": 10, "transparentcolor": "#FF00FF",
             "tileoffset": {"x": 2, "y": 3}, "tileproperties": {"1": {"kind": "sea", "deep": 7}},
             "tiles": {"0": {"image": "../Resources/maps/grass.png"}, "1": {"image": "sea.png",
                       "animation": [{"tileid": 0, "duration": 100}, {"tileid": 1, "duration": 250}]}}}],
            "layers": [)" + layers +
                           "]}");
    }
    static std::string Cells(const std::string& data) {
        return R"({"type": "tilelayer", "name": "Default", "width": 3, "height": 2, )" + data + "}";
    }
    // Gives the message of the fault, or an empty text when the layers were accepted, which then
    // matches no expected fault.
    static std::string FaultOf(const std::string& layers) {
        try {
            TiledMap().Initialize(MapWith(layers));
            return "";
        } catch (const std::exception& fault) {
            return fault.what();
        }
    }
};

// Four bytes for a cell, the lowest first: 5 becomes 05 00 00 00.
std::string BytesOf(const std::vector<unsigned>& cells) {
    std::string bytes;
    for (const unsigned cell : cells)
        for (int i = 0; i < 4; ++i) bytes += char(cell >> 8 * i);
    return bytes;
}

}  // namespace

TEST_F(TiledMaps, EveryFormOfALayerGivesTheSameTurnedGrid) {
    // 2147483654 is 2^31 + 6, tile 6 with the bit for a horizontal flip. 0 means no tile, and 9 is
    // in no tile set.
    const std::string bytes = BytesOf({5, 0, 2147483654, 9, 0, 6});
    const auto packed = [](const std::string& data) { return Crypto::ToBase64(data) + "\""; };
    TiledMap map;  // reads one after the other
    // The line break and the last comma of the CSV form do no harm, nor do the four bytes "more"
    // behind the cells.
    for (const std::string& data :
         {std::string(R"("data": [5, 0, 2147483654, 9, 0, 6])"),
          std::string(R"("encoding": "csv", "data": "5,0,2147483654,\n9,0,6\n")"),
          R"("encoding": "base64", "data": ")" + packed(bytes + "more"),
          R"("encoding": "base64", "compression": "gzip", "data": ")" + packed(Compression::ToGzip(bytes)),
          R"("encoding": "base64", "compression": "zlib", "data": ")" + packed(Compression::ToZlib(bytes + "more"))}) {
        SCOPED_TRACE(data);
        map.Initialize(MapWith(R"({"type": "imagelayer", "name": "sky"}, )" + Cells(data)));
        const TileLayer& layer = *map.DefaultTileLayer();
        EXPECT_EQ(layer.LayerDepth, 2);
        // The 3 x 2 cells become 2 x 3. The first one, 5, moves from column 0, row 0 to (1, 2),
        // and the last one, 6, from column 2, row 1 to (0, 0).
        ASSERT_EQ(layer.Tiles.Width, 2);
        ASSERT_EQ(layer.Tiles.Height, 3);
        EXPECT_EQ(layer.Tiles.At(1, 2)->OriginalID, 5);
        // The path starts behind the Resources folder and loses its ending.
        EXPECT_EQ(layer.Tiles.At(1, 2)->SpritePath, "maps/grass");
        EXPECT_EQ(layer.Tiles.At(0, 0)->OriginalID, 6);
        EXPECT_FALSE(layer.Tiles.At(0, 0)->SpriteEffects.flippedHorizontally);
        EXPECT_TRUE(layer.Tiles.At(1, 0)->SpriteEffects.flippedHorizontally);
        EXPECT_FALSE(layer.Tiles.At(1, 1) || layer.Tiles.At(0, 2)) << "no tile, and an unknown one";
        EXPECT_EQ(layer.LayerTileSets.size(), 1u);
    }
}

TEST_F(TiledMaps, ABrokenLayerIsNamedByItsFault) {
    struct Case {
        std::string layers, fault;
    };
    // 17 << 20 zeros are 17 MiB that pack into very little, while 3 x 2 cells need 24 bytes. They
    // must be refused and not unpacked into a layer.
    const std::string bomb = Crypto::ToBase64(Compression::ToZlib(std::string(17 << 20, 0)));
    // The sides are checked one by one: -2 x -3 would give a plausible 6 cells, and two billion
    // squared is beyond 32 bits. "AAAA" holds three bytes, not enough for one cell.
    for (const Case& c :
         {Case{Cells(R"("data": [1, 2, 3])"), "Not enough tile nodes to fill data"},
          {Cells(R"("data": [1, 2, 3, 4, 5, 6, 7])"), "There are more cells than 3 x 2"},
          {Cells(R"("encoding": "csv", "data": "1,2,3\n4,5,6\n7")"), "There are more cells"},
          {Cells(R"("encoding": "csv", "data": "1,x,3")"), "\"x\" is no cell"},
          {Cells(R"("encoding": "xml", "data": "")"), "Unknown encoding: xml"},
          {Cells(R"("encoding": "base64", "compression": "rar", "data": "")"), "Unknown compression: rar"},
          {Cells(R"("encoding": "base64", "data": "AAAA")"), "too few"},
          {Cells(R"("encoding": "base64", "compression": "zlib", "data": ")" + bomb + "\""), "damaged"},
          {R"({"type": "tilelayer", "width": 2000000000, "height": 2000000000, "data": []})", "No layer can"},
          {R"({"type": "tilelayer", "width": -2, "height": -3, "data": []})", "No layer can"},
          {R"({"type": "objectgroup", "name": "a"}, {"type": "objectgroup", "name": "a"})", "Two layers are named a"},
          {R"({"type": "objectgroup", "properties": {"": 1}})", "name"}})
        EXPECT_THAT(FaultOf(c.layers), testing::HasSubstr(c.fault));
}

TEST_F(TiledMaps, TileSetsTellWhatTheirTilesAre) {
    TiledMap map;
    map.Initialize(MapWith(""));
    const TileSet& ground = *map.TileSetList().front();
    EXPECT_EQ(ground.ColorKey, (Color{255, 0, 255, 1}));
    // The offset changes its sign, from 3 to -3.
    EXPECT_EQ(ground.TileOffsetY, -3);
    // Properties are found by the number used in the map, 5 + 1 = 6, and kept as text even when
    // the source has a number.
    EXPECT_EQ(ground.TileProperties.Find(6)->Find("deep")->RawValue, "7");
    EXPECT_EQ(map.Tiles().Get(6)->Properties.Find("kind")->RawValue, "sea");
    // The frames of an animation are renumbered too: the second one names tile 1, which is 6.
    EXPECT_EQ(ground.AnimatedTiles.Find(6)->TileFrames.at(1).TileID, 6);
    // Both sides are counted with the tile height of 10: 3 x 10 and 2 x 10.
    EXPECT_EQ(map.MaxPosition(), (Vector2{30, 20}));
    EXPECT_EQ(GameConfig::WORLD_TILE_COL_COUNT, 3);
    // A tile can't be made without its tile set.
    EXPECT_THROW(Tiled::Tile(nullptr, 1, {}, "", 0), std::invalid_argument);
}

TEST_F(TiledMaps, ObjectsAreMeasuredInCellsFromTheFarEdge) {
    TiledMap map;
    // 1073741829 is 2^30 + 5, tile 5 with the bit for a vertical flip. Coordinates that are left
    // out count as zero, and the last object of the first layer has nothing at all.
    map.Initialize(MapWith(R"({"type": "objectgroup", "name": "building", "objects": [
        {"name": "HOUSE", "x": 0, "y": 0, "width": 10, "height": 10, "gid": 1073741829, "rotation": 90},
        {"name": "HOUSE", "ellipse": true}, {}]},
        {"type": "objectgroup", "name": "Area", "objects": [
        {"name": "field", "x": 5, "y": 5, "polygon": [{"x": 0, "y": 0}, {"x": 20}, {"x": 20, "y": 10}, {"y": 10}]},
        {"name": "open", "polyline": [{}, {"x": 20}, {"x": 20, "y": 10}, {"y": 10}]}]})"));
    const auto& houses = *map.BuildingLayer()->NamedObjects.Find("HOUSE");
    // Objects of the same name are kept side by side in the order of the source.
    EXPECT_EQ(houses.size(), 2u);
    // One cell is 10 pixels on either side here, so the house is 1 x 1. Measured from the far
    // edges it starts at 2 - 1 = 1 and 3 - 1 = 2.
    EXPECT_EQ(houses[0].Bounds, (Rect{1, 2, 1, 1}));
    // The turned grid reverses the rotation: 360 - 90 = 270.
    EXPECT_EQ(houses[0].Rotation, 270);
    EXPECT_EQ(houses[0].GID, 5u);
    EXPECT_TRUE(houses[0].SpriteEffect.flippedVertically);
    EXPECT_TRUE(houses[0].IsInPoint({1.5f, 2.5f}));
    EXPECT_FALSE(houses[0].IsInPoint({0.5f, 2.5f}) || houses[1].IsInPoint({1.5f, 2.5f}));
    // An object without a name is filed under "Object".
    EXPECT_TRUE(map.BuildingLayer()->NamedObjects.Has("Object"));

    const MapObject& field = map.AreaLayer()->NamedObjects.Find("field")->front();
    // The corner at 5, 5 lies in the first cell, which goes to (1, 2) like the first tile. The
    // opposite one at 25, 15 lies in column 2, row 1 and goes to (0, 0). So the field reaches from
    // 0 to 1 and from 0 to 2.
    EXPECT_EQ(field.Points.front(), (Vector2{1, 2}));
    EXPECT_TRUE(field.IsInPoint({0.5f, 1}));
    EXPECT_FALSE(field.IsInPoint({0.5f, 2.5f}) || field.IsInPoint({1.5f, 1}));
    // An open line has no inside, not even at its own first point.
    EXPECT_FALSE(map.AreaLayer()->NamedObjects.Find("open")->front().IsInPoint({1, 2}));
    // Layers that the map doesn't have are null, so a caller has to check before using them.
    EXPECT_FALSE(map.SizeLayer() || map.DefaultTileLayer() || map.CharPosLayer());
}
