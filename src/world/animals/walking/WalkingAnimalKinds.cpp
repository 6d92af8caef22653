#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Random.h"
#include "world/animals/walking/WalkingAnimal.h"

namespace {

class Deer : public WalkingAnimal {
    void PlaySequence() override {
        ska->Play("move1");
        QueueSome("eat1", 3);
        ska->Queue("eat2");
        QueueSome("idle1", 2);
        EndWith("move1_back");
    }
};

class Raccoon : public WalkingAnimal {
    void PlaySequence() override {
        ska->Play("move1");
        ska->Queue(RandomIdle());
        EndWith("move2");
    }
};

class AnimalHedgehog : public WalkingAnimal {
    void PlaySequence() override { EndWith("idle1"); }
};

// It never leaves.
class AnimalFrog : public WalkingAnimal {
    void PlaySequence() override { Play("idle1"); }
    void Play(const char* idle) {
        ska->Play(idle, false, [this](const std::string&) { Play(Random::Int(0, 10) > 4 ? "idle2" : "idle1"); });
    }
};

// Its figure has the size at which it is shown, and faces right.
class SmallAnimal : public WalkingAnimal {
    void FlipHorizontal(EWalkingAnimalDirection inDir) override {
        transform->SetLocalScale({inDir == EWalkingAnimalDirection::RIGHT_DOWN ? 1.f : -1.f, 1, 1});
    }
};

class AnimalMouse : public SmallAnimal {
    void PlaySequence() override { EndWith("walk1"); }
};

class AnimalFish : public SmallAnimal {
    void PlaySequence() override { EndWith(RandomIdle()); }
};

COMPONENT(Deer);
COMPONENT(Raccoon);
COMPONENT(AnimalHedgehog);
COMPONENT(AnimalFrog);
COMPONENT(AnimalMouse);
COMPONENT(AnimalFish);

}  // namespace
