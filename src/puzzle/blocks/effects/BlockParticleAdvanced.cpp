/*
 * Runs a group of particle systems as one effect. Play shows them all and starts a routine that
 * polls until the longest has had its time, then hides them and calls back. PlayLoop shows them
 * without that routine, and Clear stops it, so a cleared effect doesn't report.
 */
#include "puzzle/blocks/effects/BlockParticleAdvanced.h"

#include <algorithm>

#include "engine/drawing/ParticleSystem.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(BlockParticleAdvanced);

void BlockParticleAdvanced::Describe(Fields& field) { FIELDS(field, _particles); }

void BlockParticleAdvanced::Play(std::function<void()> onComplete) {
    _onComplete = std::move(onComplete);
    PlayLoop();
    StartRoutine(Co_Stop());
}

void BlockParticleAdvanced::PlayLoop() {
    gameObject->SetActive(true);
    ShowParticles(true);
}

void BlockParticleAdvanced::Clear() {
    StopAllRoutines();
    ShowParticles(false);
}

void BlockParticleAdvanced::ShowParticles(bool shown) {
    for (const auto& particles : _particles)
        if (particles) particles->gameObject->SetActive(shown);
}

Routine BlockParticleAdvanced::Co_Stop() {
    constexpr int STEPS_PER_SECOND = 10;  // how often it looks
    const auto isOver = [](const Ref<ParticleSystem>& particles, int steps) {
        if (!particles) return true;
        // The longest particle lifetime counts if it is set, otherwise the emission duration. With
        // 0.35 seconds the limit is 3.5 steps, so it is over at step 4. The small tolerance keeps
        // a rounding error from costing one more step.
        const float limit = particles->lifetime.to > 0 ? particles->lifetime.to : particles->duration;
        return float(steps) >= limit * STEPS_PER_SECOND - 1e-3f;
    };
    for (int steps = 1;; ++steps) {
        co_await Seconds(1.0 / STEPS_PER_SECOND);
        // Empty entries count as over, and an empty list ends after the first step.
        if (std::all_of(_particles.begin(), _particles.end(),
                        [&](auto& particles) { return isOver(particles, steps); }))
            break;
    }
    ShowParticles(false);
    if (const auto complete = _onComplete) complete();
}
