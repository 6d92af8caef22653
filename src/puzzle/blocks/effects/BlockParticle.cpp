/*
 * Switches one particle object on for a single showing, or for an open-ended one. Play stores the
 * callback and schedules Stop after the particles' duration; Stop hides them and reports, while
 * Clear drops the schedule and reports nothing.
 */
#include "puzzle/blocks/effects/BlockParticle.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(BlockParticle);

void BlockParticle::Describe(Fields& field) { FIELDS(field, _particle); }

void BlockParticle::Play(std::function<void()> onComplete) {
    // Without particles the callback is neither stored nor called.
    if (!_particle) return;
    _onComplete = std::move(onComplete);
    _particle->gameObject->SetActive(true);
    CancelInvokes();
    Invoke(_particle->duration, [this] { Stop(); });
}

void BlockParticle::PlayLoop() {
    if (_particle) _particle->gameObject->SetActive(true);
}

void BlockParticle::Stop() {
    if (_particle) _particle->gameObject->SetActive(false);
    // A copy is called, since the callback may start Play again and so replace _onComplete while
    // it runs.
    if (const auto complete = _onComplete) complete();
}

void BlockParticle::Clear() {
    CancelInvokes();
    if (_particle) _particle->gameObject->SetActive(false);
}
