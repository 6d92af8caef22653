/*
 * Tells which type of landing point a flying kind needs, NONE for sparrows, and frees a point
 * after use.
 */
#include "world/animals/LandingPoint.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(LandingPoint);

LandingPoint::CanLand LandingPoint::GetLandTypeByFlyingType(EFlyingAnimalType inType) {
    if (inType == EFlyingAnimalType::BIRD) return CanLand::BIRD;
    return inType == EFlyingAnimalType::BUTTERFLY ? CanLand::BUG : CanLand::NONE;
}

// The id stays, because it belongs to the registration and not to the flight.
void LandingPoint::Reset() {
    isNewDestination = false;
    isTaken = false;
    distance = 0;
}

void LandingPoint::Describe(Fields& field) { FIELDS(field, landType); }
