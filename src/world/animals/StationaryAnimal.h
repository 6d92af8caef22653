#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/Collider.h"
#include "world/animals/IStationaryAnimal.h"

class Skeleton;

// A small animal inside a building's template, with its skeleton on its own object or below it. Without one it does
// nothing. The kinds are in StationaryAnimalKinds.cpp.
class StationaryAnimal : public QORBehaviour, public IStationaryAnimal, public IContacts {
public:
    void OnTouchSKA() override {}
    void CheckArea(bool /*isOpened*/) override {}
    void OnContactEnter(Collider& other) override;

protected:
    void Start() override;
    virtual void Begin() = 0;  // it has its skeleton
    virtual void Meet() {}     // a character has walked into its collider

    Ref<Skeleton> _ska;  // null before the start
};
