#pragma once

#include <string>

#include "core/QORBehaviour.h"
#include "world/map/AnimalData.h"

class Skeleton;
class WalkingAnimalManager;

// An animal of the ground, which plays a few animations at one place and is gone again. Only its skeleton walks; it
// notices neither taps nor characters. The kinds are in WalkingAnimalKinds.cpp.
class WalkingAnimal : public QORBehaviour {
public:
    void Init(EWalkingAnimalType type, Ref<WalkingAnimalManager> manager);
    void Show(const AnimalData::Position& inPosData);

    EWalkingAnimalType GetAnimalType() const { return _type; }
    void Describe(Fields& field) override;

protected:
    virtual void PlaySequence() = 0;
    virtual void FlipHorizontal(EWalkingAnimalDirection inDir);  // for a figure of double size that faces left

    void QueueSome(const std::string& animation, int most);  // at least once
    void EndWith(const std::string& animation);              // after those that are queued
    static std::string RandomIdle();

    Ref<Skeleton> ska;

private:
    void Dispose();

    EWalkingAnimalType _type = EWalkingAnimalType::UNKNOWN;
    Ref<WalkingAnimalManager> _manager;
};
