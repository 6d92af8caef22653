#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/Math.h"
#include "engine/objects/Object.h"
#include "world/animals/EFlyingAnimal.h"

class LandingPoint;

// Knows the places on which flying animals may land, and hands out the free ones.
class LandingPointManager : public Object {
public:
    using Points = std::vector<Ref<LandingPoint>>;
    static constexpr float BIRD_MAX_FLIGHT_DISTANCE = 3000, BUTTERFLY_MAX_FLIGHT_DISTANCE = 1000;  // units

    void Register(std::span<const Ref<LandingPoint>> points);
    void Unregister(std::span<const Ref<LandingPoint>> points);  // an animal that sits on one keeps it

    const Points* GetLandingPoints(EFlyingAnimalType inType);  // null for a kind that never lands on them

    // A free point within the kind's reach, which is taken until its Reset; null when there is none. inId is the point
    // that the animal holds now, or 0. A starting point may be at any distance.
    Ref<LandingPoint> RandomLandingPoint(Vector2 startPos, EFlyingAnimalType inType, int inId, bool isStartingPoint,
                                         bool isNearByOrder);
    Ref<LandingPoint> NearbyLandingPoint(Vector2 startPos, EFlyingAnimalType inType, int inId);

private:
    static constexpr int SHUFFLE_KEYS = 10000;

    void MarkStale() { _bugLandingPoints = _birdLandingPoints = std::nullopt; }

    Points _allLandingPoints;
    std::optional<Points> _bugLandingPoints, _birdLandingPoints;  // made when they are asked for
    int _registeredIds = 0;
};
