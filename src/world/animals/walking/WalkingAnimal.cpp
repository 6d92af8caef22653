#include "world/animals/walking/WalkingAnimal.h"

#include "engine/motion/Skeleton.h"
#include "engine/objects/IsoTransform.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "world/TilePlaces.h"
#include "world/animals/WalkingAnimalManager.h"

void WalkingAnimal::Init(EWalkingAnimalType type, Ref<WalkingAnimalManager> manager) {
    _type = type;
    _manager = manager;
    if (ska) ska->Reinitialize();
}

void WalkingAnimal::Show(const AnimalData::Position& inPosData) {
    GetComponent<IsoTransform>()->SetPosition(ExtensionMethod::ConvertToIsoPosition(inPosData.startingPos));
    FlipHorizontal(inPosData.direction);
    if (ska) PlaySequence();
}

void WalkingAnimal::FlipHorizontal(EWalkingAnimalDirection inDir) {
    transform->SetLocalScale({inDir == EWalkingAnimalDirection::RIGHT_DOWN ? -0.5f : 0.5f, 0.5f, 0.5f});
}

void WalkingAnimal::QueueSome(const std::string& animation, int most) {
    for (int count = Random::Int(1, most + 1); count > 0; --count) ska->Queue(animation);
}

void WalkingAnimal::EndWith(const std::string& animation) {
    ska->Queue(animation, false, [this](const std::string&) { Dispose(); });
}

std::string WalkingAnimal::RandomIdle() { return "idle" + std::to_string(Random::Int(1, 4)); }

void WalkingAnimal::Dispose() {
    if (_manager) _manager->Release(*this);
}

void WalkingAnimal::Describe(Fields& field) { FIELDS(field, ska); }
