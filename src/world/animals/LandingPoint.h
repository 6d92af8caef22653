#pragma once

#include "core/QORBehaviour.h"
#include "engine/values/EnumNames.h"
#include "world/animals/EFlyingAnimal.h"

// A place in a building's template where a flying animal may sit:
//
//   Perch:  pos=0,112
//     LandingPoint  landType=BIRD
class LandingPoint : public QORBehaviour {
public:
    enum class CanLand { NONE, ALL, BUG, BIRD };
    static constexpr int GLIDING_DISTANCE = 600;  // units; shorter flights go straight

    static CanLand GetLandTypeByFlyingType(EFlyingAnimalType inType);

    int id = 0;  // from 1 while it is registered
    CanLand landType = CanLand::NONE;
    bool isTaken = false;
    float distance = 0;  // of the flight for which it was handed out
    bool isNewDestination = false;

    Vector2 position() const { return transform->Position(); }
    bool isDoNotGlide() const { return distance < GLIDING_DISTANCE; }
    void Reset();  // frees it

    void Describe(Fields& field) override;
};

constexpr EnumNames NamesOf(LandingPoint::CanLand) { return MembersOf<LandingPoint::CanLand>(); }
