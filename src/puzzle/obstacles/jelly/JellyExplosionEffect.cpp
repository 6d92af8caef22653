/*
 * Shows a burst of particles at a cell and calls back when it is over, with a routine that
 * switches the particle object on and off around its duration.
 */
#include "puzzle/obstacles/jelly/JellyExplosionEffect.h"

#include <utility>

#include "engine/drawing/ParticleSystem.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/board/Coordinate.h"

COMPONENT(JellyExplosionEffect);

void JellyExplosionEffect::Describe(Fields& field) { FIELDS(field, _particle); }

void JellyExplosionEffect::Show(int index, std::function<void()> onComplete) {
    transform->SetLocalPosition({Coordinate::ToBlockPosition(index), DEPTH});
    StartRoutine(Co_Show(std::move(onComplete)));
}

Routine JellyExplosionEffect::Co_Show(std::function<void()> onComplete) {
    co_await Seconds(DELAY);
    _particle->gameObject->SetActive(true);
    co_await Seconds(_particle->duration);
    _particle->gameObject->SetActive(false);
    onComplete();
}

void JellyExplosionEffect::Clear() {
    // The routine may be stopped while the particles are on, so they are switched off here in its
    // place.
    StopAllRoutines();
    _particle->gameObject->SetActive(false);
}
