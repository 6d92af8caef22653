/*
 * Reads shapes from a Tiled map and turns them into the world's cells. The constructor makes the
 * points absolute and takes the bounds from them; ScaleObject then replaces points and bounds by
 * cells. It must run just once for each object, since a second call would take cells for pixels.
 * IsInPoint works in whichever units the object holds at the time, so the point must be in the
 * same ones.
 */
#include "tools/maptool/MapObject.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "engine/values/Json.h"

namespace Tiled {

static float FloatOr(const Json& value, float otherwise) { return value ? value.AsFloat() : otherwise; }

static Rect BoundsOf(const std::vector<Vector2>& points) {
    // minmax needs at least one element, so no points give an empty rectangle.
    if (points.empty()) return {};
    const auto [left, right] = std::ranges::minmax(points, {}, &Vector2::x);
    const auto [bottom, top] = std::ranges::minmax(points, {}, &Vector2::y);
    return {left.x, bottom.y, right.x - left.x, top.y - bottom.y};
}

// Rotation is turned the other way round: 90 becomes 270. Width and height are 1 where the file
// has none.
BaseObject::BaseObject(const Json& node)
    : Bounds{node["x"].AsFloat(), node["y"].AsFloat(), FloatOr(node["width"], 1), FloatOr(node["height"], 1)},
      Rotation(node.Has("rotation") ? 360 - node["rotation"].AsFloat() : 0) {
    if (node.Has("ellipse")) ObjType = ObjectType::Ellipse;
    else if (node.Has("polygon")) ObjType = ObjectType::Polygon;
    else if (node.Has("polyline")) ObjType = ObjectType::Polyline;
    if (ObjType != ObjectType::Polygon && ObjType != ObjectType::Polyline) return;

    // The file gives points relative to the object's own place, so that place is added before
    // Bounds is replaced below.
    for (const Json point : node[ObjType == ObjectType::Polygon ? "polygon" : "polyline"].Items())
        Points.push_back({Bounds.x + point["x"].AsFloat(), Bounds.y + point["y"].AsFloat()});
    Bounds = BoundsOf(Points);
}

void BaseObject::ScaleObject(float tileWidth, float tileHeight) {
    const float rows = float(GameConfig::WORLD_TILE_ROW_COUNT), columns = float(GameConfig::WORLD_TILE_COL_COUNT);
    const Rect cells{Bounds.x / tileWidth, Bounds.y / tileHeight, Bounds.width / tileWidth, Bounds.height / tileHeight};
    // Swaps the axes and counts from the far edge, which makes the shape's far side its near one;
    // so the size is subtracted too. With 100 rows and columns and tiles of 32, a box at (64, 96)
    // of 32 x 64 is 1 x 2 cells at (2, 3), and becomes 2 x 1 at (95, 97).
    Bounds = {rows - cells.y - cells.height, columns - cells.x - cells.width, cells.height, cells.width};
    for (Vector2& point : Points)
        point = {rows - point.y / tileHeight - 0.5f, columns - point.x / tileWidth - 0.5f};  // the middle of its cell
}

// Counts the edges that pass below the point: an odd number encloses it.
bool BaseObject::IsInPoint(Vector2 point) const {
    if (ObjType == ObjectType::Box) return Bounds.Contains(point);
    // A polyline encloses something only if it ends where it starts.
    if (Points.size() <= 3 || (ObjType == ObjectType::Polyline && Points.front() != Points.back())) return false;

    bool isInside = false;
    Vector2 previous = Points.back();
    for (const Vector2 current : Points) {
        // Takes an edge whose x range holds the point, without its left end but with its right
        // one: from 2 to 5, 5 counts and 2 doesn't. So a corner between two edges that run on in
        // the same direction counts once, and upright edges never count.
        if ((current.x < point.x) == (point.x <= previous.x)) {
            const auto [left, right] =
                current.x <= previous.x ? std::pair(current, previous) : std::pair(previous, current);
            // Compares the point with the edge's height at its x, multiplied out to avoid a
            // division; left and right are sorted so that the factor is positive. For an edge from
            // (0, 0) to (4, 4) and the point (2, 1), 1 * 4 < 4 * 2 holds and the edge counts.
            if ((point.y - left.y) * (right.x - left.x) < (right.y - left.y) * (point.x - left.x)) isInside = !isInside;
        }
        previous = current;
    }
    return isInside;
}

// "Object" is the name only where the key is missing; an empty name stays empty.
MapObject::MapObject(const Json& node, const MapObjectLayer& layer)
    : BaseObject(node),
      Name(node.Has("name") ? node["name"].AsText() : "Object"),
      Type(node["type"].AsText()),
      Visible(!node.Has("visible") || node["visible"].AsBool()),
      ParentObjectLayer(&layer) {
    // Read as a long, because Tiled keeps the flips in the highest bits, which can exceed an int.
    // The two calls below split the number into the id and the flips.
    const auto rawId = unsigned(node["gid"].AsLong());
    GID = SpriteEffects::IdOf(rawId);
    SpriteEffect = SpriteEffects::Of(rawId);
    if (node.Has("properties")) Properties = ReadProperties(node["properties"]);
}

}  // namespace Tiled
