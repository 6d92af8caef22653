/*
 * Reads a map file into a Model and tests points and lines against polygons of cells. The three
 * ways to initialize all end in Take, which runs a reader, replaces the model only once the reader
 * has succeeded, and then publishes the sizes to GameConfig. The downloaded file can be read ahead
 * on another thread: StartReading begins this, IsRead asks whether it is done, and Initialize
 * collects the result or waits for it.
 */
#include "world/map/MapData.h"

#include <algorithm>
#include <chrono>

#include "assets/DataUrlExtension.h"
#include "core/GameConfig.h"
#include "core/geometry/QORMath.h"
#include "engine/DrivenDate.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/files/Files.h"
#include "engine/values/Numbers.h"
#include "engine/values/Text.h"
#include "world/IsoConfig.h"
#include "world/TilePlaces.h"
#include "world/camera/WorldCameraLimits.h"
#include "world/map/MapFile.h"

namespace {

// The sizes in GameConfig, which get their first values back when the engine is reset.
class PublishedMapSizes {
public:
    ~PublishedMapSizes() { Publish(_firstMap, _firstTile); }

    void Publish(TileIndexer map, TileIndexer tile) const {
        GameConfig::WORLD_TILE_ROW_COUNT = map.x;
        GameConfig::WORLD_TILE_COL_COUNT = map.y;
        GameConfig::TILE_WIDTH = tile.x;
        GameConfig::TILE_HEIGHT = tile.y;
    }

private:
    // Captured on construction, which has to come before the first Publish; after it these would
    // hold the sizes of a map.
    const TileIndexer _firstMap{GameConfig::WORLD_TILE_ROW_COUNT, GameConfig::WORLD_TILE_COL_COUNT};
    const TileIndexer _firstTile{GameConfig::TILE_WIDTH, GameConfig::TILE_HEIGHT};
};

template <class Record>
OrderedMap<std::string, Record> ReadNamedObjects(const Json& node, std::string_view key, std::string_view kind) {
    OrderedMap<std::string, Record> records;
    for (const Json entry : MapFile::ReadList(node, key, MapFile::MAX_OBJECTS).Items()) {
        if (!entry.Has("name")) throw MapFile::Violation(Text::Format("one of \"{0}\" has no name", key));
        const std::string_view name = entry["name"].View();
        // A repeated name is only logged here, and the map is still accepted.
        if (!records.Add(name, Record(entry)))
            Log::Warning(Text::Format("<color=#ff0000>[{0} 중복키]</color> : {1}", kind, name));
    }
    return records;
}

template <class Record> std::vector<Record> ReadEnvironment(const Json& node, std::string_view key) {
    std::vector<Record> records;
    for (const Json entry : MapFile::ReadList(node, key, MapFile::MAX_OBJECTS).Items()) records.emplace_back(entry);
    return records;
}

Vector2 CornerAsCell(TileIndexer corner) { return {float(corner.x), float(corner.y)}; }
Vector2 CornerInWorld(TileIndexer corner) { return ExtensionMethod::ConvertToWorldPosition(corner); }

// Counts the edges that pass above the point: an odd number encloses it.
bool PolygonContains(std::span<const TileIndexer> polygon, Vector2 (*placeOf)(TileIndexer), Vector2 point) {
    if (polygon.empty()) return false;
    bool isInside = false;
    // Starting from the last corner closes the polygon: the first edge runs from the last corner
    // to the first.
    Vector2 to = placeOf(polygon.back());
    for (const TileIndexer corner : polygon) {
        const Vector2 from = std::exchange(to, placeOf(corner));
        // With its ends ordered from left to right, the comparison below means the same for either
        // direction of the edge.
        const auto [left, right] = from.x <= to.x ? std::pair(from, to) : std::pair(to, from);
        if (point.x < left.x || point.x > right.x) continue;

        const bool isAlongAnAxis = from.x == to.x || from.y == to.y;
        // The border counts as inside only on horizontal and vertical edges; on slanted ones the
        // count below decides.
        if (isAlongAnAxis && point.y >= std::min(from.y, to.y) && point.y <= std::max(from.y, to.y)) return true;
        // The left end is excluded and the right end included, so a corner between two edges isn't
        // counted twice, and a vertical edge is never counted. In the square from (0, 0) to (4,
        // 4), the point (2, 1) has only the edge at y = 4 above it: 4 * (1 - 4) = -12 is less than
        // 2 * 0, which flips the answer once, to inside.
        if (point.x > left.x && (right.x - left.x) * (point.y - left.y) < (point.x - left.x) * (right.y - left.y))
            isInside = !isInside;
    }
    return isInside;
}

}  // namespace

void MapData::StartReading() {
    _mapPath = DataUrlExtension::GetFullPath(DataUrlExtension::TILED());
    // The thread gets its own copy of the path and builds a Model apart from _model, so the
    // present map stays usable meanwhile. What the reader throws is kept in the future.
    _coming = std::async(std::launch::async, Model::FromFile, _mapPath);
}

// A driven clock waits, so that the same seed gives the same game.
bool MapData::IsRead() const {
    // Needs a reading that StartReading began and Initialize hasn't collected yet, as a future
    // without a state must not be waited on.
    if (DrivenDate::Now()) _coming.wait();
    return _coming.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

bool MapData::Initialize() {
    if (!_coming.valid()) StartReading();
    // get() throws a Violation from the other thread again inside Take, which catches it. It also
    // leaves _coming invalid, so that the next call starts a new reading unless StartReading has
    // done so.
    if (!Take([this] { return _coming.get(); })) {
        Files::Remove(_mapPath);  // so that the next start downloads it again
        return false;
    }
    GameConfig::ProcessCameraLimit();
    return true;
}

bool MapData::InitializeFromFile(std::string_view content) {
    return Take([&] { return Model(MapFile::ReadTree(content)); });
}

bool MapData::Initialize(const Json& node) {
    return Take([&] { return Model(node); });
}

bool MapData::Take(const std::function<Model()>& read) {
    try {
        // The new model is complete before it is assigned, so a Violation leaves the old one and
        // the published sizes as they were.
        _model = read();
    } catch (const MapFile::Violation& violation) {
        return Refuse(violation.what());
    }
    const Vector2 tile = IsoConfig::Instance().TILE_SIZE();
    Single<PublishedMapSizes>().Publish(MapSize(), {Numbers::ToInt(tile.x), Numbers::ToInt(tile.y)});
    return true;
}

bool MapData::Refuse(std::string_view reason) const {
    Log::Error(Text::Format("The map file is refused: {0}. {1}", reason, _mapPath));
    return false;
}

MapData::Model MapData::Model::FromFile(const std::string& path) {
    const auto size = Files::Size(path);
    if (!size) throw MapFile::Violation("it was not downloaded");
    // Checked before the file is loaded, so that an oversized one never gets into memory.
    if (*size > MapFile::MAX_BYTES) throw MapFile::Violation("it is too large");
    return Model(MapFile::ReadTree(Files::Read(path).value_or("")));
}

MapData::Model::Model(const Json& node) {
    if (!node.IsObject()) throw MapFile::Violation("it holds no map");
    // The ground comes first because it sets the map's size, against which the covers are checked.
    ReadGround(node);
    ReadCovers(node);
    carpets = ReadNamedObjects<CarpetData>(node, kCARPETS, "CarpetData");
    structures = ReadNamedObjects<StructureData>(node, kSTRUCTURES, "StructureData");
    envStructures = ReadEnvironment<EnvStructureData>(node, kENV_STRUCTURES);
    envCarpets = ReadEnvironment<EnvCarpetData>(node, kENV_CARPETS);
    areas = MapAreaData(MapFile::ReadList(node, kAREAS));
    respawnAreas = CharacterRespawnAreaData(MapFile::ReadList(node, kRESPAWN_AREAS));
    for (const Json record : MapFile::ReadList(node, kAnimal).Items()) {
        const ::AnimalData animal(record);
        // A record without a known kind is filed under UNKNOWN.
        animals.Set(animal.type, animal);
    }
}

void MapData::Model::ReadGround(const Json& node) {
    const TileIndexer size = MapFile::ReadCell(node[kMAP_SIZE]);
    // A side of 0 is allowed; on such a map any tile with a non-negative index is refused below.
    if (std::min(size.x, size.y) < 0 || std::max(size.x, size.y) > MapFile::MAX_SIDE)
        throw MapFile::Violation(Text::Format("no map is {0} x {1} cells large", size.x, size.y));
    baseTiles.Init(size.x, size.y);

    for (const Json record : MapFile::ReadList(node, kTILES, MapFile::MAX_TILES).Items()) {
        Tile tile(record);
        const auto [x, y] = tile.Index;
        // A missing index reads as (0, 0) and would replace the tile there, hence the test for the
        // key. Negative cells are skipped, while those beyond the far sides refuse the map.
        if (!record.Has("index") || x < 0 || y < 0) continue;
        if (!baseTiles.Contains(x, y)) throw MapFile::Violation("a tile lies outside the map");
        // When two records name the same cell, the later one replaces the earlier.
        baseTiles.Set(x, y, std::move(tile));
    }
}

void MapData::Model::ReadCovers(const Json& node) {
    // One allowance for all covers together: after a cover with 100000 records, 31072 of the
    // 131072 are left for the rest.
    int tilesLeft = MapFile::MAX_TILES;
    for (const Json cover : MapFile::ReadList(node, kTILECOVERS).Items()) {
        const std::string group = MapFile::ReadName(cover["group"]);
        const Json records = MapFile::ReadList(cover, kTILES, tilesLeft);
        tilesLeft -= records.Count();

        Tile tile(-1, -1, "");  // what a record leaves out is as in the record before it
        for (const Json record : records.Items()) {
            if (record.Has("index")) tile.Index = MapFile::ReadCell(record["index"]);
            if (record.Has("name")) tile.Name = MapFile::ReadName(record["name"]);
            const auto [x, y] = tile.Index;
            // Holds until a record has given an index. A name in a skipped record still carries
            // over to the next.
            if (x < 0 || y < 0) continue;
            if (!baseTiles.Contains(x, y)) throw MapFile::Violation("a cover lies outside the map");
            // Stores a copy, since the next record builds on this tile: (3, 4) named "a", followed
            // by a record with only the index (3, 5), gives two tiles named "a". Covers with the
            // same group are joined in one list.
            covers[group].push_back(tile);
        }
    }
}

void MapData::Clear() {
    _model.carpets.Clear();
    _model.structures.Clear();
    _model.animals.Clear();
    _model.envStructures.clear();
    _model.envCarpets.clear();
    _model.areas.Clear();
    _model.respawnAreas.Clear();
}

bool MapData::IsInPoint(std::span<const TileIndexer> polygon, Vector2 cell) {
    return PolygonContains(polygon, CornerAsCell, cell);
}

bool MapData::IsInWorldPoint(std::span<const TileIndexer> polygon, Vector2 worldPoint) {
    // The corners are converted and not the point, so the border rule applies to edges that run
    // along an axis in the world, not in the cells.
    return PolygonContains(polygon, CornerInWorld, worldPoint);
}

bool MapData::CheckIntersection(std::span<const TileIndexer> polygon, Vector2 lineBegin, Vector2 lineEnd) {
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        // The remainder joins the last corner to the first: of 4 corners, number 3 is paired with
        // number 0. A line that lies wholly inside crosses no edge and gives false.
        const Vector2 from = CornerInWorld(polygon[i]), to = CornerInWorld(polygon[(i + 1) % polygon.size()]);
        if (QORMath::HasIntersectPoint(from, to, lineBegin, lineEnd)) return true;
    }
    return false;
}
