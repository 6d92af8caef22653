#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "tools/maptool/Property.h"

namespace Tiled {

enum class ObjectType : std::uint8_t { Tile, Box, Ellipse, Polygon, Polyline };

// A shape on the map, in the editor's pixels until it is scaled.
class BaseObject {
public:
    explicit BaseObject(const Json& node);

    // Into cells of the world, whose first coordinate is a row counted from the far edge. It takes the size of the
    // world from GameConfig.
    void ScaleObject(float tileWidth, float tileHeight);
    bool IsInPoint(Vector2 point) const;  // never for an ellipse

    ObjectType ObjType = ObjectType::Box;
    Rect Bounds;
    float Rotation = 0;           // degrees
    std::vector<Vector2> Points;  // of polygons and polylines
};

class MapObjectLayer;

class MapObject : public BaseObject {
public:
    MapObject(const Json& node, const MapObjectLayer& layer);

    std::string Name, Type;
    std::optional<PropertyCollection> Properties;
    unsigned GID;
    bool Visible;
    const MapObjectLayer* ParentObjectLayer;
    SpriteEffects SpriteEffect;
};

}  // namespace Tiled
