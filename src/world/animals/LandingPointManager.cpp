/*
 * Keeps the registered landing points and hands them out one by one. The lists for birds and for
 * butterflies are filtered from _allLandingPoints when first asked for, and dropped whenever a
 * point comes or goes. A search walks such a list once, keeps the free point with the lowest key
 * and marks it as taken.
 */
#include "world/animals/LandingPointManager.h"

#include <algorithm>
#include <limits>

#include "engine/values/Random.h"
#include "world/animals/LandingPoint.h"

void LandingPointManager::Register(std::span<const Ref<LandingPoint>> points) {
    for (const Ref<LandingPoint>& point : points) {
        if (!point || std::ranges::count(_allLandingPoints, point) > 0) continue;
        // The counter only grows, so a point that is registered again gets a new id, and 0 is left
        // to mean none.
        point->id = ++_registeredIds;
        _allLandingPoints.push_back(point);
        MarkStale();
    }
}

void LandingPointManager::Unregister(std::span<const Ref<LandingPoint>> points) {
    for (const Ref<LandingPoint>& point : points) {
        if (std::erase(_allLandingPoints, point) == 0) continue;
        if (point) point->id = 0;
        MarkStale();
    }
}

// The result points into the cached list, so it must not be kept across a Register or Unregister
// that changes the points.
const LandingPointManager::Points* LandingPointManager::GetLandingPoints(EFlyingAnimalType inType) {
    using enum LandingPoint::CanLand;
    const auto needed = LandingPoint::GetLandTypeByFlyingType(inType);
    if (needed == NONE) return nullptr;
    std::optional<Points>& points = needed == BIRD ? _birdLandingPoints : _bugLandingPoints;
    if (points) return &*points;

    points.emplace();
    for (const Ref<LandingPoint>& point : _allLandingPoints)
        if (point && (point->landType == ALL || point->landType == needed)) points->push_back(point);
    return &*points;
}

Ref<LandingPoint> LandingPointManager::RandomLandingPoint(Vector2 startPos, EFlyingAnimalType inType, int inId,
                                                          bool isStartingPoint, bool isNearByOrder) {
    const Points* points = GetLandingPoints(inType);
    if (!points) return nullptr;
    const float reach = inType == EFlyingAnimalType::BIRD ? BIRD_MAX_FLIGHT_DISTANCE : BUTTERFLY_MAX_FLIGHT_DISTANCE;

    Ref<LandingPoint> first;
    float firstKey = std::numeric_limits<float>::infinity();
    for (const Ref<LandingPoint>& point : *points) {
        if (!point) continue;
        const float distance = (point->position() - startPos).Length();
        // The lowest key wins, so a distance as key gives the nearest point and a random number
        // gives any of them. On a tie the earlier point stays: keys 40, 7 and 7 choose the second.
        const float key = isNearByOrder ? distance : float(Random::Int(0, SHUFFLE_KEYS));
        const bool isOwn = inId >= 1 && point->id == inId;
        if (point->isTaken || isOwn || (distance > reach && !isStartingPoint) || key >= firstKey) continue;
        first = point;
        firstKey = key;
    }
    if (!first) return nullptr;
    // Measured again because the loop keeps only the key, which may be a random number. The
    // point's isDoNotGlide reads this distance.
    first->distance = (first->position() - startPos).Length();
    first->isTaken = true;
    return first;
}

Ref<LandingPoint> LandingPointManager::NearbyLandingPoint(Vector2 startPos, EFlyingAnimalType inType, int inId) {
    return RandomLandingPoint(startPos, inType, inId, false, true);
}
