/*
 * Delays particles that are played in the same frame one after the other, and thins them out by
 * chance once several are showing.
 */
#include "puzzle/blocks/effects/ParticleStagger.h"

#include "core/lists/RandomUtil.h"
#include "engine/Time.h"
#include "puzzle/blocks/effects/BlockParticle.h"

void ParticleStagger::Play(const Ref<BlockParticle>& particle) {
    if (!particle) return;

    // With the default 0.03, three calls in one frame wait 0, 0.03 and 0.06 seconds; the first
    // call of another frame starts at 0 again.
    _displayDelayTime = _prvDisplayTime == Time::scene ? _displayDelayTime + _delayOfNext : 0;
    _prvDisplayTime = Time::scene;

    particle->Clear();
    if (_displayDelayTime > 0) particle->Invoke(_displayDelayTime, [particle] { particle->Play(); });
    else particle->Play();
}

bool ParticleStagger::ParticleDisplayable(size_t shown) {
    constexpr size_t SEVERAL = 5, MANY = 8;
    if (shown < SEVERAL) return true;
    return shown < MANY ? Random::Int(0, 10) < 8 : RandomUtil::GetRandomTrueFalse();
}
