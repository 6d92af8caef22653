/*
 * Finds the skeleton and resets it before the kind's Begin, and passes a character's touch on to
 * Meet.
 */
#include "world/animals/StationaryAnimal.h"

#include "engine/motion/Skeleton.h"
#include "world/characters/CharacterObject.h"

void StationaryAnimal::Start() {
    _ska = gameObject->GetComponentInChildren<Skeleton>(true);
    if (!_ska) return;
    _ska->Reinitialize();
    Begin();
}

void StationaryAnimal::OnContactEnter(Collider& other) {
    // This comes even when no skeleton was found, so a Meet must check _ska.
    if (other.GetComponent<CharacterObject>()) Meet();
}
