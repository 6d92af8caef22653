/*
 * Builds the tables of named polygons, both the plain areas of a map and the sets of areas for
 * respawning. A record may carry several names, which then share one value.
 */
#include "world/map/MapAreaData.h"

#include <algorithm>

#include "world/map/MapFile.h"

namespace {

template <class Value> void AddUnderItsNames(OrderedMap<std::string, Value>& table, const Json& record, Value value) {
    for (const Json name : MapFile::ReadList(record, "names").Items())
        if (!table.Add(MapFile::ReadName(name), value))
            throw MapFile::Violation("the area \"" + name.AsText() + "\" occurs twice");
}

}  // namespace

MapAreaData::MapAreaData(const Json& array) {
    for (const Json record : array.Items()) AddUnderItsNames(Areas, record, MapFile::ReadIndexes(record));

    std::size_t corners = 0;
    // An empty polygon counts as 1, and a shared one counts under each of its names: 4 corners
    // under 3 names make 12.
    for (const auto& [name, polygon] : Areas) corners += std::max<std::size_t>(1, polygon->size());
    if (corners > MAX_CORNERS) throw MapFile::Violation("the areas have too many corners");
}

CharacterRespawnAreaData::CharacterRespawnAreaData(const Json& array) {
    for (const Json record : array.Items()) {
        MapAreaData areas(MapFile::ReadList(record, "areas"));
        AddUnderItsNames(RespawnAreaList, record, std::make_shared<const CellLists>(std::move(areas.Areas)));
    }
}
