#pragma once

#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "world/map/MapAreaData.h"

// Tells in which named part of the map something lies. Where areas overlap, the first in the map file counts.
class WorldArea {
public:
    void AddAreaObject(const MapAreaData& data) { _data = data; }
    void Clear() { _data.Clear(); }

    std::optional<std::string> GetAreaName(Vector2 cell) const;
    std::optional<std::string> GetAreaName(TileIndexer cell) const;
    std::optional<std::string> GetAreaNameWithWorldPoint(Vector2 worldPoint) const;
    std::vector<TileIndexer> GetAreaIndexes(std::string_view name) const;  // its corners; empty for an unknown name

    // In world units: the areas with a corner in the rectangle, and those whose border the line crosses.
    void OverlapedAreaNames(const Rect& rect, std::set<std::string>& names) const;
    std::vector<std::string> GetIntersectionAreaNames(Vector2 lineBegin, Vector2 lineEnd,
                                                      const std::set<std::string>& except) const;

private:
    MapAreaData _data;
};
