/*
 * Plays the two kinds of cheese effect, a skeleton animation and a pair of particle systems, and
 * reports the end through a callback that lets the owner take the object back.
 */
#include "puzzle/obstacles/cheese/CheeseBallEffect.h"

#include <algorithm>

#include "engine/drawing/ParticleSystem.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(CheeseBallEffect);
COMPONENT(CheeseBallParticle);

void CheeseBallEffect::Describe(Fields& field) { FIELDS(field, _skeleton); }

void CheeseBallEffect::DisplayAnimation(std::string_view label, std::function<void()> onComplete) {
    _skeleton->Play(label, false, [onComplete = std::move(onComplete)](const std::string&) { onComplete(); });
}

void CheeseBallEffect::Clear() { _skeleton->Clear(); }

void CheeseBallParticle::Describe(Fields& field) { FIELDS(field, _particle0, _particle1); }

void CheeseBallParticle::Play(std::function<void()> onComplete) {
    // Drops the timer of an earlier run, which would otherwise cut this one short.
    CancelInvokes();
    for (const auto& particle : {_particle0, _particle1}) particle->gameObject->SetActive(true);
    // Waits for the longer system: with durations of 0.5 and 0.8 s, both are switched off after
    // 0.8 s.
    Invoke(std::max(_particle0->duration, _particle1->duration), [this, onComplete = std::move(onComplete)] {
        Clear();
        onComplete();
    });
}

void CheeseBallParticle::Clear() {
    CancelInvokes();
    for (const auto& particle : {_particle0, _particle1}) particle->gameObject->SetActive(false);
}
