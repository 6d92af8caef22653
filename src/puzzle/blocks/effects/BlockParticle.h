#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class ParticleSystem;

// Particles that are shown once, for as long as they give off new ones.
class BlockParticle : public QORBehaviour {
public:
    void Play(std::function<void()> onComplete = {});
    void PlayLoop();  // until it is cleared
    void Stop();      // at once; says that it is over
    void Clear();

    int Type() const { return _type; }
    void SetType(int type) { _type = type; }

    void Describe(Fields& field) override;

private:
    Ref<ParticleSystem> _particle;
    std::function<void()> _onComplete;
    int _type = 0;
};
