#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/values/OrderedMap.h"
#include "world/TileIndexer.h"

class Json;

// Lists of cells by name, never null. Several names may share one list.
using CellLists = OrderedMap<std::string, std::shared_ptr<const std::vector<TileIndexer>>>;

// The named parts of a map, each a polygon of cells.
struct MapAreaData {
    static constexpr std::size_t MAX_CORNERS = 2048;  // over all names: each cell of the map is tested against them

    MapAreaData() = default;
    explicit MapAreaData(const Json& array);  // throws MapFile::Violation
    void Clear() { Areas.Clear(); }

    CellLists Areas;
};

// Sets of named polygons in which characters may appear.
struct CharacterRespawnAreaData {
    CharacterRespawnAreaData() = default;
    explicit CharacterRespawnAreaData(const Json& array);  // throws MapFile::Violation
    void Clear() { RespawnAreaList.Clear(); }

    OrderedMap<std::string, std::shared_ptr<const CellLists>> RespawnAreaList;
};
