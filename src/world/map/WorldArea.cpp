/*
 * Answers questions about named areas by going through their polygons in the order of the table.
 * Points are tested either in cells or in world units, so a caller has to choose the method that
 * fits its coordinates.
 */
#include "world/map/WorldArea.h"

#include "world/TilePlaces.h"
#include "world/map/MapData.h"

std::optional<std::string> WorldArea::GetAreaName(Vector2 cell) const {
    for (const auto& [name, polygon] : _data.Areas)
        if (MapData::IsInPoint(*polygon, cell)) return name;
    return std::nullopt;
}

std::optional<std::string> WorldArea::GetAreaName(TileIndexer cell) const {
    // Tests the cell's index itself as the point, so a cell on a straight border belongs to the
    // area.
    return GetAreaName(Vector2{float(cell.x), float(cell.y)});
}

std::optional<std::string> WorldArea::GetAreaNameWithWorldPoint(Vector2 worldPoint) const {
    for (const auto& [name, polygon] : _data.Areas)
        if (MapData::IsInWorldPoint(*polygon, worldPoint)) return name;
    return std::nullopt;
}

std::vector<TileIndexer> WorldArea::GetAreaIndexes(std::string_view name) const {
    const auto polygon = _data.Areas.Get(name);
    return polygon ? *polygon : std::vector<TileIndexer>();
}

void WorldArea::OverlapedAreaNames(const Rect& rect, std::set<std::string>& names) const {
    // Adds to what the set already holds. An area that covers the rectangle without having a
    // corner in it isn't found.
    for (const auto& [name, polygon] : _data.Areas)
        for (const TileIndexer corner : *polygon)
            if (rect.Contains(ExtensionMethod::ConvertToWorldPosition(corner))) names.insert(name);
}

std::vector<std::string> WorldArea::GetIntersectionAreaNames(Vector2 lineBegin, Vector2 lineEnd,
                                                             const std::set<std::string>& except) const {
    std::vector<std::string> names;
    // Excluded names are passed over before the costlier test of their edges.
    for (const auto& [name, polygon] : _data.Areas)
        if (!except.contains(name) && MapData::CheckIntersection(*polygon, lineBegin, lineEnd)) names.push_back(name);
    return names;
}
