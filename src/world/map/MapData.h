#pragma once

#include <functional>
#include <future>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Object.h"
#include "world/map/AnimalData.h"
#include "world/map/BaseMapObjectData.h"
#include "world/map/CellArray.h"
#include "world/map/MapAreaData.h"
#include "world/map/Tile.h"

class Json;

// A world's map file in memory: the ground and all that may stand on it. The file is made by tools/maps.
// Records keep their addresses until Clear or the next Initialize.
class MapData : public Object {
public:
    static constexpr std::string_view kMAP_SIZE = "map_size";
    static constexpr std::string_view kTILES = "tiles";
    static constexpr std::string_view kTILECOVERS = "covers";
    static constexpr std::string_view kCARPETS = "carpets";
    static constexpr std::string_view kSTRUCTURES = "structures";
    static constexpr std::string_view kENV_STRUCTURES = "env_structures";
    static constexpr std::string_view kENV_CARPETS = "env_carpets";
    static constexpr std::string_view kAREAS = "areas";
    static constexpr std::string_view kRESPAWN_AREAS = "character_respawn_areas";
    static constexpr std::string_view kAnimal = "animals";

    // These tell GameConfig the size of the map. A map that violates the format is refused as a whole: the reason is
    // logged, the answer is false and nothing has changed.
    [[nodiscard]] bool Initialize();  // the present world's download; also sets the camera's limits
    void StartReading();              // that download, on another thread: Initialize then doesn't hold up a frame
    bool IsRead() const;
    [[nodiscard]] bool InitializeFromFile(std::string_view content);
    [[nodiscard]] bool Initialize(const Json& node);
    void Clear();  // tiles and covers stay

    TileIndexer MapSize() const { return {_model.baseTiles.MaxWidth(), _model.baseTiles.MaxHeight()}; }
    const CellArray<Tile>& BaseTiles() const { return _model.baseTiles; }
    const OrderedMap<std::string, std::vector<Tile>>& Covers() const { return _model.covers; }  // by group
    const OrderedMap<std::string, CarpetData>& CarpetList() const { return _model.carpets; }
    const OrderedMap<std::string, StructureData>& StructureList() const { return _model.structures; }
    const std::vector<EnvStructureData>& EnvStructureList() const { return _model.envStructures; }
    const std::vector<EnvCarpetData>& EnvCarpetList() const { return _model.envCarpets; }
    const MapAreaData& AreaData() const { return _model.areas; }
    const CharacterRespawnAreaData& RespawnData() const { return _model.respawnAreas; }
    const OrderedMap<EWalkingAnimalType, ::AnimalData>& AnimalData() const { return _model.animals; }

    // A point on an edge that runs along an axis is inside.
    static bool IsInPoint(std::span<const TileIndexer> polygon, Vector2 cell);
    static bool IsInWorldPoint(std::span<const TileIndexer> polygon, Vector2 worldPoint);
    static bool CheckIntersection(std::span<const TileIndexer> polygon, Vector2 lineBegin, Vector2 lineEnd);

private:
    struct Model {
        Model() = default;
        explicit Model(const Json& node);  // throws MapFile::Violation, and so does the next one
        static Model FromFile(const std::string& path);
        void ReadGround(const Json& node);
        void ReadCovers(const Json& node);

        CellArray<Tile> baseTiles;
        OrderedMap<std::string, std::vector<Tile>> covers;
        OrderedMap<std::string, CarpetData> carpets;
        OrderedMap<std::string, StructureData> structures;
        std::vector<EnvStructureData> envStructures;
        std::vector<EnvCarpetData> envCarpets;
        MapAreaData areas;
        CharacterRespawnAreaData respawnAreas;
        OrderedMap<EWalkingAnimalType, ::AnimalData> animals;
    };

    bool Take(const std::function<Model()>& read);
    bool Refuse(std::string_view reason) const;

    std::string _mapPath;
    std::future<Model> _coming;
    Model _model;
};
