#pragma once

#include "engine/objects/Object.h"

class BlockParticle;

// Lets the particles of one kind of obstacle that are due in the same frame start one after the other.
class ParticleStagger {
public:
    explicit ParticleStagger(float delayOfNext = 0.03f) : _delayOfNext(delayOfNext) {}

    void Play(const Ref<BlockParticle>& particle);  // from its start; nothing for none

    // Whether one more is worth showing: when many fly already, nobody misses a few.
    static bool ParticleDisplayable(size_t shown);

private:
    float _delayOfNext;           // seconds
    double _prvDisplayTime = -1;  // the scene time of the last Play
    float _displayDelayTime = 0;  // the delay given to the last particle of that frame
};
