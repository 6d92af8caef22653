/*
 * Cuts the map's picture into a grid of equal rectangles, from the world positions of its corner
 * tiles, and tests rectangles against each other.
 */
#include "world/objects/MapSlices.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "world/TilePlaces.h"
#include "world/map/BaseMapObjectData.h"

MapSlices::MapSlices(int width, int height) {
    using ExtensionMethod::ConvertToWorldPosition;
    const int lastX = GameConfig::WORLD_TILE_ROW_COUNT - 1, lastY = GameConfig::WORLD_TILE_COL_COUNT - 1;
    const float left = ConvertToWorldPosition({0, lastY}).x, right = ConvertToWorldPosition({lastX, 0}).x;
    const float top = ConvertToWorldPosition({lastX, lastY}).y;
    // At least 1, or the division below could be by zero.
    const Vector2 size{float(std::max(1, width)), float(std::max(1, height))};
    // Rounding up covers the rest: a width of 1000 in slices of 300 gives 4 columns, the last
    // reaching 200 too far.
    const int columns = int(std::ceil((right - left) / size.x)), rows = int(std::ceil(top / size.y));
    for (int column = 0; column < columns; ++column)
        for (int row = 0; row < rows; ++row)
            _slices.push_back({left + size.x * float(column), size.y * float(row), size.x, size.y});
}

Rect MapSlices::EdgeOf(const BaseMapObjectData& record) {
    const Vector2 at = Vector2(ExtensionMethod::ConvertToWorldPosition(record.Index)) + record.DetailPosition;
    return {record.Edge.x + at.x, record.Edge.y + at.y, record.Edge.width, record.Edge.height};
}

bool MapSlices::Overlaps(Rect a, Rect b) {
    // Min and max put a negative size in order: 10 with width -5 runs from 5 to 10.
    const auto meet = [](float aFrom, float aTo, float bFrom, float bTo) {
        return std::min(aFrom, aTo) < std::max(bFrom, bTo) && std::min(bFrom, bTo) < std::max(aFrom, aTo);
    };
    return meet(a.x, a.Right(), b.x, b.Right()) && meet(a.y, a.Top(), b.y, b.Top());
}
