#include "puzzle/blocks/effects/ParticleStagger.h"

#include "engine/Time.h"
#include "puzzle/blocks/effects/BlockParticle.h"

void ParticleStagger::Play(const Ref<BlockParticle>& particle) {
    if (!particle) return;

    _displayDelayTime = _prvDisplayTime == Time::scene ? _displayDelayTime + _delayOfNext : 0;
    _prvDisplayTime = Time::scene;

    particle->Clear();
    if (_displayDelayTime > 0) particle->Invoke(_displayDelayTime, [particle] { particle->Play(); });
    else particle->Play();
}
