#pragma once

#include "engine/objects/Object.h"

class BlockParticle;

// Lets the particles of one kind of obstacle that are due in the same frame start one after the other.
class ParticleStagger {
public:
    void Play(const Ref<BlockParticle>& particle);  // from its start; nothing for none

private:
    static constexpr float DELAY_OF_NEXT = 0.03f;  // seconds

    double _prvDisplayTime = -1;  // of the scene, when it was last asked
    float _displayDelayTime = 0;  // of the last one in that frame
};
