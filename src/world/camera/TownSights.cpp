/*
 * Moves a proposed camera centre until a large structure or a house-sized piece of scenery in an
 * accepted area lies well inside the view. Keep first brings the centre onto the map, then
 * NearestSight shifts it the shortest way toward a sight; the two alternate because each can undo
 * the other. Without a world, a map or an object manager the centre comes back unchanged.
 */
#include "world/camera/TownSights.h"

#include <algorithm>
#include <optional>

#include "core/GameConfig.h"
#include "world/TilePlaces.h"
#include "world/WorldMapManager.h"
#include "world/camera/CameraUtil.h"
#include "world/map/MapData.h"
#include "world/objects/WorldObjectManager.h"

namespace {

constexpr float INSIDE = 0.5f;          // part of the way from the middle of the view to its edge
constexpr float LARGE = 160 * 160;      // area of a picture, in units of the map
constexpr std::size_t HOUSE_CELLS = 6;  // trees and fences cover fewer
constexpr int STEPS = 4;                // between the town and the edge of the map, until both are content

bool IsLarge(const StructureData& structure) { return structure.Edge.width * structure.Edge.height >= LARGE; }

bool IsHouse(const EnvStructureData& scenery) {
    return std::ranges::any_of(scenery.Areas, [](const auto& area) { return area.value->size() >= HOUSE_CELLS; });
}

struct Nearest {
    Vector2 centre, reach;
    std::optional<Vector2> place;

    // The centres that show this sight well form a box of reach around its middle, and clamping
    // the present centre into it gives the nearest one. With a middle at x 1000 and a reach of
    // 300, a centre at 1500 becomes 1300 and one at 1100 stays.
    void Consider(const BaseMapObjectData& sight) {
        const Vector2 foot = ExtensionMethod::ConvertToWorldPosition(sight.Index);
        const Vector2 middle = foot + Vector2{0, sight.Edge.Center().y};
        const Vector2 low = middle - reach, high = middle + reach;
        const Vector2 next{std::clamp(centre.x, low.x, high.x), std::clamp(centre.y, low.y, high.y)};
        if (!place || (next - centre).Length() < (*place - centre).Length()) place = next;
    }
};

Vector2 NearestSight(const MapData& map, const WorldObjectManager& objects, Vector2 centre, Vector2 reach) {
    Nearest nearest{centre, reach, {}};
    for (const auto& [name, structure] : map.StructureList())
        if (IsLarge(structure) && objects.CheckArea(structure.Index)) nearest.Consider(structure);
    for (const auto& scenery : map.EnvStructureList())
        if (IsHouse(scenery) && objects.CheckArea(scenery.Index)) nearest.Consider(scenery);
    return nearest.place.value_or(centre);
}

}  // namespace

Vector2 TownSights::Keep(Vector2 centre) {
    const auto town = WorldMapManager::Instance();
    const auto objects = town ? town->ObjectManager() : nullptr;
    const auto map = town ? town->Map() : nullptr;
    if (!objects || !map) return centre;

    const float height = CameraUtil::OrthoSize() * INSIDE;
    const Vector2 reach{height * GameConfig::ScreenRatio(), height};
    for (int step = 0; step < STEPS; ++step) {
        const Vector2 onMap = CameraUtil::GetComputedPosition(centre, true);
        centre = NearestSight(*map, *objects, onMap, reach);
    }
    // The last step ends on a sight, not on the map limits, so the camera code applies those
    // limits again.
    return centre;
}
